using System.Numerics;
using Wadi.Engine;

namespace Wadi.Rules;

/// <summary>
/// The drawn side of one battle object. The battle says what happens through these operations and never waits for an
/// answer; here they do nothing, which is all that a battle without a window needs. What a view answers only serves
/// other pictures: no result may depend on it.
/// </summary>
public abstract class ObjectView : Component
{
    /// <summary>The object drawn; set when the view is handed out, and another one in each life.</summary>
    public BaseObject owner = null!;

    /// <summary>Whose colours it wears.</summary>
    public ObjectTeam team = ObjectTeam.PlayerTeam;
    public UnitType unitType = UnitType.None;

    /// <summary>Shifts the phase of walking, so that a group does not march in step.</summary>
    public int randomFrame;

    /// <summary>Drawn in nine directions and so told all sixteen; else in five, and told every second one.</summary>
    public virtual bool is9Directions => true;

    /// <summary>Where the object's shots start, in the arena's units.</summary>
    public virtual Vector3 bulletPos => owner.scenePosition;

    /// <summary>Where effects on the object are placed.</summary>
    public virtual Vector3 effectPos => bulletPos;

    // One life, from the pool and back.
    public virtual void CacheAllVariables(string path) { }

    /// <summary>At each deploy, before <see cref="SetTeam"/>: everything that an earlier life left behind is gone.</summary>
    public virtual void Init() { }
    public virtual void Reset() { }
    public virtual void SetQuality(DeviceResolutionType type) { }
    public virtual void SetTeam(ObjectTeam team) => this.team = team;
    public virtual void CheckTeamColor() { }

    /// <summary>Before it goes back to its pool: ends all tints, flashes, tweens and delayed calls.</summary>
    public virtual void ResetHighlightMaterials() { }
    public virtual void Show() { }
    public virtual void Hide(bool hideBar) { }

    // Tints and flashes.
    public virtual void Highlight(float duration) { }
    public virtual void HighlightFreeze() { }
    public virtual void EndFreezeEffect() { }
    public virtual void HighlightRage() { }
    public virtual void EndRageEffect() { }
    public virtual void HighlightPoison() { }
    public virtual void EndPoisonEffect() { }
    public virtual void HighlightOil() { }
    public virtual void EndOilEffect() { }
    public virtual void HighlightRed() { }
    public virtual void EndHighlightRed() { }
    public virtual void HighlightWhite(float duration) { }
    public virtual void EndHighlightWhite() { }
    public virtual void HideExclaimMark() { }

    // What it carries, and how it looks.
    public virtual void DropItem() { }
    public virtual void ResetItem() { }
    public virtual void SetColor(Rgba color) { }

    /// <summary>Fades every sprite.</summary>
    public virtual void SetAlpha(float alpha, float duration) { }

    /// <summary>Makes all but the shadow see-through at once.</summary>
    public virtual void SetSpriteAlpha(float ratio) { }
    public virtual void SetScale(int objectRadius) { }

    /// <summary>Shows or hides something that belongs to the picture only at times.</summary>
    public virtual void ShowPart(ViewPart part, bool isShown) { }

    /// <summary>Keeps a beam on a target, until it is told to end.</summary>
    /// <param name="beam">The effect that reaches from the weapon to the target.</param>
    /// <param name="glow">The one on the target.</param>
    public virtual void ShowBeam(string beam, string glow, BaseObject target) { }
    public virtual void HideBeam() { }

    // The bar above it.
    public virtual void ShowBar(UnitStatusBar barType, LevelIconType iconType, bool isEnemy) { }
    public virtual void HideBar(UnitStatusBar barType) { }
    public virtual void SetLevel(int level) { }

    /// <param name="progressBarValue">The filled share, 0 to 1.</param>
    /// <param name="healthValue">The points left, which towers show as a number.</param>
    public virtual void SetHealth(float progressBarValue, float healthValue) { }

    // The circle that shows its reach, in big tiles.
    public virtual void ShowCircle(int range) { }
    public virtual void HideCircle() { }

    // Animations. The speed multiplies the clip's own; 0 shows the clip as it is.
    public virtual void PlayAnimation(ObjectDirection unitDirection, UnitAnimationType actionType, float speed) { }
    public virtual void PlayAnimation(BuildingDirection unitDirection, UnitAnimationType actionType, float speed) { }
    public virtual void PlayAnimation(UnitMoveDirection direction, UnitAnimationType actionType, float speed) { }
    public virtual void PlayAnimation9Directions(ObjectDirection direction, UnitAnimationType actionType, float speed) { }
    public virtual void PlayAnimationDeath(ObjectDirection direction, float speed) { }
    public virtual void PlayAnimationFortress(float speed) { }
    public virtual void PlaySpritePartAnimator(string anim, float speed) { }
    public virtual void PlayEngineAnimator(string anim, float speed, bool isLegend) { }
    public virtual void PlayDeployAnim() { }
    public virtual void PlayDeployLegendAnim() { }
    public virtual void PlayDeployFromGroundAnim() { }
    public virtual void PlayIdleAnim() { }
    public virtual void PlayExplosionAnim() { }
    public virtual void PlayMinerAppearAnim() { }
    public virtual void PlayTheLogFallingAnim() { }
    public virtual void PlayTheLogRollingAnim() { }
    public virtual void PlayReloadAnim() { }

    /// <param name="time">Seconds until he lands.</param>
    public virtual void PlayJumpAnim(float time) { }

    /// <summary>After the object has become slower or faster.</summary>
    public virtual void UpdateAnimationSpeed(float speed) { }

    /// <summary>Holds every part still while the object is frozen.</summary>
    public virtual void PauseAnimations() { }
    public virtual void ResumeAnimations() { }
}

/// <summary>A view that shows nothing.</summary>
public sealed class QuietView : ObjectView;
