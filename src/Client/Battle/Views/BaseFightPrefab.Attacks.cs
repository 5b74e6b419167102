using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

// Attack animations. The battle reports the start of an attack, the hit, and the end.
// The end is reported before the animation has finished.
public abstract partial class BaseFightPrefab
{
    /// <summary>
    /// Direction for the idle animation that follows when the running attack animation has ended. Null if none is waiting.
    /// </summary>
    private ObjectDirection? _idleDirectionAfterAttack;

    /// <summary>Returns the frame at which a clip starts. If the hit has already happened, an attack clip starts at the hit.</summary>
    protected int GetClipStartFrame(SpriteClip clip) => owner.isDamageDeal ? GetHitFrame(clip) : 0;

    /// <summary>
    /// Returns whether the running attack animation continues although the battle has ordered the idle animation, which then follows at its
    /// end. This happens for example when a shot is in the air that will kill the target: the attacker releases its target at once.
    /// </summary>
    protected bool ShouldFinishAttackClip(ClipPlayer player, ObjectDirection direction, UnitAnimationType action)
    {
        bool isStriking = player is { IsPlaying: true, Clip: { EndBehavior: ClipEndBehavior.Once } clip } && GetHitFrame(clip) is > 0 and int hitFrame
            && player.CurrentFrameIndex >= hitFrame;
        _idleDirectionAfterAttack = isStriking && action == UnitAnimationType.Idle && !IsSimulatingWithoutDrawing ? direction : null;
        return _idleDirectionAfterAttack != null;
    }

    /// <summary>Starts the waiting idle animation when an attack clip has ended.</summary>
    protected void PlayIdleAfterAttack(ClipPlayer endedClipPlayer)
    {
        if (_idleDirectionAfterAttack is { } direction) PlayAnimation(direction, UnitAnimationType.Idle, endedClipPlayer.Speed);
    }

    /// <summary>Returns the frame of a clip at which the hit happens. 0 if it is not an attack clip.</summary>
    private static int GetHitFrame(SpriteClip clip)
    {
        for (int i = 0; i < clip.Marks.Count; i++)
            if (clip.Marks[i].Name == "Hit") return clip.Marks[i].Frame;
        return 0;
    }
}
