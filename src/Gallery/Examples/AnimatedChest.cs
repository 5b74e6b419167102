using Wadi.Engine;

namespace Wadi.Gallery;

/// <summary>Chest that falls down, waits for a tap and opens. A <see cref="AnimationStatePlayer"/> animates it and calls its methods.</summary>
internal sealed class AnimatedChest : Component, ITouchHandler
{
    private static readonly AnimationStateSet States = new()
    {
        new AnimationState("Drop", 0.6f)
        {
            Tracks =
            {
                AnimationTrack.Y("Chest", new Curve(new(0, 330), new(0.3f, 0, -2200, 500), new(0.42f, 26), new(0.54f, 0, -450))),
                AnimationTrack.Scale("Chest", Curve.SmoothThrough((0.3f, 1), (0.36f, 1.2f), (0.46f, 0.95f), (0.56f, 1)),
                    Curve.SmoothThrough((0.3f, 1), (0.36f, 0.76f), (0.46f, 1.06f), (0.56f, 1))),
                AnimationTrack.Scale("Shadow", (0, 0.5f), (0.3f, 1)),
                AnimationTrack.Alpha("Shadow", (0, 0), (0.3f, 1)),
                AnimationTrack.Active("Light", (0, 0)),
            },
            TimedCalls = { { 0, nameof(Show), 0 }, { 0.3f, nameof(Land) } },
            Transitions = { new("Wait") { WaitsForStateEnd = true } },
        },
        new AnimationState("Wait", 1.2f)
        {
            IsLooping = true,
            Tracks = { AnimationTrack.Rotation("Chest", (0.7f, 0), (0.78f, 4), (0.88f, -4), (0.98f, 3), (1.1f, 0)) },
            Transitions = { new("Open") { RequiredTrigger = "Tap" } },
        },
        new AnimationState("Open", 0.5f)
        {
            Tracks =
            {
                AnimationTrack.Scale("Chest", Curve.SmoothThrough((0, 1), (0.12f, 1.16f), (0.24f, 0.9f), (0.36f, 1)),
                    Curve.SmoothThrough((0, 1), (0.12f, 0.74f), (0.24f, 1.16f), (0.36f, 1))),
                AnimationTrack.Active("Light", (0, 0), (0.15f, 0), (0.15f, 1)),
                AnimationTrack.Scale("Light", (0.15f, 0.2f), (0.35f, 1.15f), (0.5f, 1)),
            },
            TimedCalls = { { 0.08f, nameof(Show), 1 }, { 0.16f, nameof(Show), 2 }, { 0.17f, nameof(Burst) } },
            Transitions = { new("Opened") { WaitsForStateEnd = true } },
        },
        new AnimationState("Opened", 2)
        {
            IsLooping = true,
            Tracks = { AnimationTrack.Scale("Light", (0, 1), (1, 1.1f), (2, 1)) },
            Transitions = { new("Drop") { RequiredTrigger = "Tap" } },
        },
    };

    private readonly AnimationStatePlayer _player = new(States, "Drop");
    private readonly ScenePicture _chest = new() { At = new(0, 50) }, _shadow = new() { At = new(0, 50) };
    private readonly ParticleSystem _dust = new(GalleryEffects.LandingDust) { At = new(0, 6) };
    private readonly ParticleSystem _loot = new(GalleryEffects.ChestCoins) { At = new(10, 60) };

    /// <summary>Name of the chest type as in the sprite names, such as "Gold".</summary>
    public required string ChestName { get; init; }

    /// <summary>Speed of all animations, as a multiple of the normal speed.</summary>
    public float Speed { get => _player.Speed; init => _player.Speed = value; }

    /// <summary>Seconds between automatic taps on the chest. 0 for none.</summary>
    public float AutomaticTapSeconds { get; init; }

    public void OnClick() => _player.SetTrigger("Tap");

    protected override void OnCreated()
    {
        Children.Add(new SceneObject("Shadow") { Children = { _shadow } });
        Children.Add(new SceneObject("Light")
        {
            Children =
            {
                new ScenePicture { Sprite = "Glow", UsesAdditiveBlending = true, Color = Rgba.FromHex(0xA86820), At = new(0, 60), SpriteScale = new(1.9f) },
                new ParticleSystem(GalleryEffects.Glitter) { At = new(0, 80), Depth = 1 },
            },
        });
        Children.Add(new SceneObject("Chest") { Children = { _chest } });
        Children.Add(_loot);
        Children.Add(_dust);
        Parts.Add(_player);
        Parts.Add(new TouchBox { TouchArea = new(-60, 0, 120, 110) });
        if (AutomaticTapSeconds > 0) CallLater(OnClick, 0, repeatSeconds: AutomaticTapSeconds);
    }

    /// <summary>Shows the chest closed (0), half open (1) or open (2).</summary>
    private void Show(int stage) => (_chest.Sprite, _shadow.Sprite) = ($"Chest_{ChestName}0{stage}", $"Chest_Shadow__{ChestName}0{stage}");

    private void Land()
    {
        _dust.Emit(16);
        Camera camera = Application.SceneDrawer.Cameras[0];
        camera.Object.GetOrAdd<CameraShake>().Shake(0.02f * Object.LocalScale.X, 0.35f);
    }

    private void Burst() => _loot.Emit(24);
}
