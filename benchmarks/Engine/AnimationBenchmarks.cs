using BenchmarkDotNet.Attributes;
using Wadi.Engine;

/// <summary>
/// Measures a frame with many animated pictures, each kind in a scene of its own: updating them and adding them to the draw list.
/// </summary>
[MemoryDiagnoser, ShortRunJob]
public class AnimationBenchmarks
{
    private const int ObjectCount = 1000, ColumnCount = 40;

    private static readonly AnimationStateSet SwingAnimation = new()
    {
        new AnimationState("Swing", 0.4f)
        {
            IsLooping = true,
            Tracks = { AnimationTrack.X("", (0, 0), (0.2f, 9), (0.4f, 0)), AnimationTrack.Scale("", (0, 1), (0.2f, 1.1f), (0.4f, 1)),
                AnimationTrack.Alpha("", (0, 1), (0.4f, 0.5f)) },
        },
    };

    private readonly Application _application = new();

    [GlobalSetup(Target = nameof(RunFrameWithClips))]
    public void AddPicturesWithClips()
    {
        Atlas kit = LoadAtlasAndAddCamera();
        var clips = new ClipLibrary();
        clips.Add(new("Change", 25, ClipEndBehavior.Loop, [.. kit.Sprites.Take(12)], []));
        AddPictures(() => new ClipPlayer(clips, "Change"));
    }

    [GlobalSetup(Target = nameof(RunFrameWithAnimatedStates))]
    public void AddPicturesWithAnimatedStates()
    {
        LoadAtlasAndAddCamera();
        AddPictures(() => new AnimationStatePlayer(SwingAnimation, "Swing"));
    }

    [GlobalSetup(Target = nameof(RunFrameWithUprightParticles))]
    public void AddUprightParticles() => AddParticles(degreesPerSecond: 0);

    [GlobalSetup(Target = nameof(RunFrameWithSpinningParticles))]
    public void AddSpinningParticles() => AddParticles(degreesPerSecond: 90);

    /// <summary>Runs a frame with a thousand animation clips of 25 sprites a second.</summary>
    [Benchmark]
    public void RunFrameWithClips() => _application.RunFrame(1 / 60.0);

    /// <summary>Runs a frame with a thousand objects, each with an animation of three tracks.</summary>
    [Benchmark]
    public void RunFrameWithAnimatedStates() => _application.RunFrame(1 / 60.0);

    /// <summary>Runs a frame with ten thousand particles that do not rotate.</summary>
    [Benchmark]
    public void RunFrameWithUprightParticles() => _application.RunFrame(1 / 60.0);

    /// <summary>Runs a frame with ten thousand particles that rotate.</summary>
    [Benchmark]
    public void RunFrameWithSpinningParticles() => _application.RunFrame(1 / 60.0);

    private Atlas LoadAtlasAndAddCamera()
    {
        _application.Scene.Add(new Camera { HalfVisibleHeight = 512 });
        return _application.Atlases.Load("pictures/kit");
    }

    private void AddPictures(Func<Component> createPlayer)
    {
        for (int i = 0; i < ObjectCount; i++)
            _application.Scene.Add(new ScenePicture
            {
                Sprite = "Coin", At = new(i % ColumnCount * 14 - 280, i / ColumnCount * 30 - 400),
                Parts = { createPlayer() }
            });
        RunWarmUpFrames();
    }

    private void AddParticles(float degreesPerSecond)
    {
        LoadAtlasAndAddCamera();
        _application.Scene.Add(new ParticleSystem(new()
        {
            Sprites = ["Coin", "Pearl"], ParticlesPerSecond = 10000, IsLooping = true, LifetimeSeconds = 1, Speed = (50, 200),
            SpreadDegrees = 360, RotationDegreesPerSecond = degreesPerSecond,
            Gravity = new(0, -100), MaxParticles = 11000, SizeOverLife = Curve.SmoothThrough((0, 1), (1, 0.2f)),
        }));
        RunWarmUpFrames();
    }

    private void RunWarmUpFrames()
    {
        for (int i = 0; i < 200; i++) _application.RunFrame(1 / 60.0);
        Console.WriteLine($"// {_application.SceneDrawer.List.QuadCount} quads");
    }
}
