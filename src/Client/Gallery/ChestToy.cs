using Wadi.Engine;

namespace Wadi.Client;

/// <summary>A chest that drops in, waits for a tap and opens, moved by a state player alone.</summary>
internal sealed class ChestToy : Component
{
    private static readonly StateSet States = new()
    {
        new State("Drop", 0.6f)
        {
            Tracks =
            {
                Track.Y("Chest", new Curve(new(0, 480), new(0.3f, 0, -3200, 700), new(0.42f, 34), new(0.54f, 0, -600))),
                Track.Scale("Chest", Curve.Smooth((0.3f, 1), (0.36f, 1.2f), (0.46f, 0.95f), (0.56f, 1)), Curve.Smooth((0.3f, 1), (0.36f, 0.76f), (0.46f, 1.06f), (0.56f, 1))),
                Track.Scale("Shadow", (0, 0.3f), (0.3f, 1)),
                Track.Alpha("Shadow", (0, 0), (0.3f, 1)),
                Track.Active("Chest/Lid", (0, 1)),
                Track.Active("Chest/Inside", (0, 0)),
            },
            Calls = { { 0.3f, nameof(Land) } },
            Exits = { new("Wait") { AtEnd = true } },
        },
        new State("Wait", 1.2f)
        {
            Loops = true,
            Tracks = { Track.Turn("Chest", (0.7f, 0), (0.78f, 3), (0.88f, -3), (0.98f, 2), (1.1f, 0)), Track.Y("Chest/Lid", (0.7f, 0), (0.85f, 7), (1, 0)) },
            Exits = { new("Open") { On = "Tap" } },
        },
        new State("Open", 0.5f)
        {
            Tracks =
            {
                Track.Scale("Chest", Curve.Smooth((0, 1), (0.12f, 1.16f), (0.24f, 0.9f), (0.36f, 1)), Curve.Smooth((0, 1), (0.12f, 0.74f), (0.24f, 1.16f), (0.36f, 1))),
                Track.Active("Chest/Lid", (0, 1), (0.15f, 1), (0.15f, 0)),
                Track.Active("Chest/Inside", (0, 0), (0.15f, 0), (0.15f, 1)),
                Track.Scale("Chest/Inside/Glow", (0.15f, 0.2f), (0.35f, 1.15f), (0.5f, 1)),
            },
            Calls = { { 0.16f, nameof(Burst) } },
            Exits = { new("Opened") { AtEnd = true } },
        },
        new State("Opened", 2)
        {
            Loops = true,
            Tracks = { Track.Scale("Chest/Inside/Glow", (0, 1), (1, 1.1f), (2, 1)) },
            Exits = { new("Drop") { On = "Tap" } },
        },
    };

    private readonly StatePlayer _player = new(States, "Drop");
    private readonly Particles _dust = new(GalleryEffects.Landing) { At = new(0, 6), Depth = 6 };
    private readonly Particles _loot = new(GalleryEffects.Loot) { At = new(0, 60), Depth = 6 };

    /// <summary>Speed of all its states.</summary>
    public float Speed { get => _player.Speed; init => _player.Speed = value; }

    /// <summary>Seconds after which it goes on without being touched.</summary>
    public float TapsItself { get; init; }

    public void Tap() => _player.Trigger("Tap");

    protected override void OnCreated()
    {
        Children.Add(new ScenePicture { Name = "Shadow", Sprite = "Glow", Color = GalleryKit.Ink.WithAlpha(0.8f), Stretch = new(2.9f, 0.7f) });
        Children.Add(new SceneObject("Chest")
        {
            Children =
            {
                new SceneObject("Inside")
                {
                    Children =
                    {
                        new ScenePicture { Sprite = "ChestLidOpen", At = new(0, 38), Depth = 1 },
                        new ScenePicture { Name = "Glow", Sprite = "Glow", IsLight = true, Color = Rgba.Hex(0xE09030), At = new(0, 70), Stretch = new(4.4f, 3.4f), Depth = 2 },
                        new ScenePicture { Sprite = "ChestGold", At = new(0, 40), Depth = 3 },
                        new Particles(GalleryEffects.Glitter) { At = new(0, 90), Depth = 6 },
                    },
                },
                new ScenePicture { Sprite = "ChestBody", Depth = 4 },
                new ScenePicture { Name = "Lid", Sprite = "ChestLid", At = new(0, 34), Depth = 5 },
            },
        });
        Children.Add(_loot);
        Children.Add(_dust);
        Parts.Add(_player);
        if (TapsItself > 0) CallLater(Tap, 0, every: TapsItself);
    }

    private void Land()
    {
        _dust.Emit(16);
        Camera camera = Application.Drawing.Cameras[0];
        camera.Object.GetOrAdd<CameraShake>().Shake(0.02f * Object.LocalScale.X, 0.35f);
    }

    private void Burst() => _loot.Emit(26);
}
