using System.Numerics;

namespace Wadi.Rules;

/// <summary>A house out of which troops come, in waves and on the side that faces the enemy.</summary>
/// <param name="offsetY">How far from its centre, in world units.</param>
public class SpawnerBuilding(float offsetY) : BaseBuilding
{
    /// <summary>How long a furnace flares up when somebody comes out.</summary>
    private const int FlareSteps = 80;

    private int currentSpawnNumber;

    /// <summary>The step at which the present wait is over, and its length.</summary>
    private int frameToSpawn;
    private int checkFrame;

    /// <summary>Those who come have the indices after the building's own.</summary>
    private int startObjectIndex;

    public override void ValuesSetUp(Vector2 start)
    {
        base.ValuesSetUp(start);
        frameToSpawn = battle.frameNumber;
        startObjectIndex = objectIndex;
    }

    public override void DoUpdate()
    {
        base.DoUpdate();
        if (battle.frameNumber == frameToSpawn - checkFrame + FlareSteps) prefab.ShowPart(ViewPart.Flare, false);
        if (isDie || objectState is ObjectState.Deploy or ObjectState.Freeze || !IsDue(frameToSpawn, checkFrame)) return;
        WaitForNext();
        Release(currentPosition + new Vector2(0, IsPlayerTeam() ? offsetY : -offsetY));
        prefab.ShowPart(ViewPart.Flare, true);
        if (sound != null) battle.Effects.PlaySound(sound.spawningChildEvent);
    }

    protected void Release(Vector2 at) => objectManager.ObjectRelease(
        unitReference.spawnCharacter, ++startObjectIndex, objectLevel + unitReference.spawnCharacterLevelIndex, at, objectTeam, ignoreDeployTime: true);

    /// <summary>The last one of a wave is followed by a longer pause.</summary>
    private void WaitForNext()
    {
        bool isLast = ++currentSpawnNumber == unitReference.spawnNumber;
        if (isLast) currentSpawnNumber = 0;
        checkFrame = ConvertTimeToFrame((isLast ? unitReference.spawnPauseTime : unitReference.spawnInterval) / 1000f, false);
        frameToSpawn = battle.frameNumber + checkFrame;
    }

    protected override void VisitSlots(Slots slots)
    {
        base.VisitSlots(slots);
        slots.Int(66, ref checkFrame);
        slots.Int(67, ref frameToSpawn);
        slots.Int(68, ref currentSpawnNumber);
        slots.Int(69, ref startObjectIndex);
    }
}

/// <summary>When it breaks, those who were still inside come out all at once.</summary>
public sealed class TombStone() : SpawnerBuilding(8)
{
    private const int Left = 4;

    public override void ObjectDieEvent(bool isForce)
    {
        for (int i = 0; i < Left; i++) Release(currentPosition);
    }
}
