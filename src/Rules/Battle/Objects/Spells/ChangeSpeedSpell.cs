using System.Numerics;

namespace Wadi.Rules;

/// <summary>A patch of ground on which everybody becomes faster or slower. It looks round again and again for who has come.</summary>
public abstract class ChangeSpeedSpell(EffectStatus effectStatus) : BaseSpell
{
    /// <summary>Seconds between two looks.</summary>
    private const float SpellUpdateRate = 0.25f;

    private int nextUpdateFrame;

    /// <summary>The effect stays for a moment on who walks away.</summary>
    public int GetUnitMoveOutsideAffectFrame() => ConvertTimeToFrame(unitReference.buffTime, false);

    /// <summary>A bottle takes a moment to break; the others begin with their first step.</summary>
    public override int startFrame => deployFrame + Math.Max(1, ConvertTimeToFrame(unitReference.deployTime / 1000f, false));

    protected override void Cast() { }

    public override void ValuesSetUp(Vector2 start)
    {
        base.ValuesSetUp(start);
        nextUpdateFrame = startFrame;
        endSpellFrame += ConvertTimeToFrame(unitReference.deployTime / 1000f, false);
    }

    public override void DoUpdate()
    {
        base.DoUpdate();
        if (isDie || battle.frameNumber < nextUpdateFrame) return;
        if (battle.frameNumber == startFrame) StartShootingInstantSpell(dropPoint);
        nextUpdateFrame = ConvertTimeToFrame(SpellUpdateRate, true);
        foreach (BaseObject thing in FindReached())
        {
            battle.Buffs.SetEffectObject(
                effectStatus, thing, unitReference.speedBuff, endSpellFrame, GetUnitMoveOutsideAffectFrame(),
                objectData.damagePerSecond, objectData.crownTowerDamage);
        }
    }

    protected override void VisitSlots(Slots slots)
    {
        base.VisitSlots(slots);
        slots.Int(62, ref nextUpdateFrame);
    }
}

/// <summary>Hastens its own side. The bottle that a dying doctor leaves behind holds the same.</summary>
public sealed class Rage() : ChangeSpeedSpell(EffectStatus.Rage)
{
    public override ObjectTeam GetAffectedObjectTeam() => objectTeam;
}

/// <summary>The oil that a dying giant leaves behind: it slows like the explorer's.</summary>
public sealed class FreezeIceGolemite() : ChangeSpeedSpell(EffectStatus.IceWizardSlow);
