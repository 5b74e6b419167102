using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Battles;

/// <summary>Shield or other item that a troop has lost. It falls to the ground beside the troop and fades out.</summary>
internal sealed class FallingItemEffect(string clipName) : BaseEffect
{
    private const string ItemObjectName = "Item";

    private static readonly AnimationStateSet FallAnimations = new() { MakeFallAnimation("ShieldFalling1", -1), MakeFallAnimation("ShieldFalling3", 1) };

    private readonly AnimationStatePlayer _animationPlayer = new(FallAnimations);
    private readonly ClipPlayer _itemClipPlayer = new();
    private readonly ScenePicture _picture = new() { Depth = EffectPart.FrontDrawDepth };

    /// <summary>Starts the fall to the ground.</summary>
    /// <param name="isOfLocalPlayer">True for the local player's troops. It determines the item's colour and the side to which it falls.</param>
    public void StartFall(bool isOfLocalPlayer)
    {
        _picture.ColorVariant = isOfLocalPlayer ? 1 : 2;
        _animationPlayer.Play(isOfLocalPlayer ? "ShieldFalling1" : "ShieldFalling3");
        _itemClipPlayer.Play(clipName);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        duration = 1.1f;
        _itemClipPlayer.Library = Application.Atlases.Load("pictures/shots").Clips;
        Children.Add(new SceneObject(ItemObjectName) { Parts = { _picture, _itemClipPlayer } });
        Parts.Add(_animationPlayer);
    }

    private static AnimationState MakeFallAnimation(string name, int directionX) => new(name, 1.1f)
    {
        Tracks =
        {
            AnimationTrack.X(ItemObjectName, (0, directionX * 3), (0.6f, directionX * 13)),
            AnimationTrack.Y(ItemObjectName, new Curve(new(0, 9, 0, 60), new(0.35f, 0, -140, 45), new(0.48f, 3), new(0.6f, 0, -45))),
            AnimationTrack.Alpha(ItemObjectName, (0, 1), (0.8f, 1), (1.1f, 0)),
        },
    };
}
