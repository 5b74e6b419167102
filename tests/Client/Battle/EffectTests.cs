using Wadi.Engine;

namespace Wadi.Client.Tests;

public sealed class EffectTests : IDisposable
{
    private const int MostParticles = 60;
    private readonly Application _application = new();
    private readonly List<string> _complaints = [];

    public EffectTests()
    {
        _application.Logged += (level, line) => { if (level != LogLevel.Info) _complaints.Add(line); };
        _application.Scene.Add(new Camera { HalfHeight = 240 });
        FightEffects.AddTo(_application.Templates);
    }

    public void Dispose() => _application.Dispose();

    [Fact]
    public void Every_effect_plays_for_its_own_length_and_then_again()
    {
        foreach (string path in MyPoolManager.Instance.fightPrefabCacheWhenNeeded.Values.Where(path => _application.Templates.Load(path) != null))
        {
            SceneObject played = _application.Scene.Add(_application.Templates.Load(path)!.Make());
            BaseEffect effect = played.Get<BaseEffect>()!;
            int first = Play(effect), second = Play(effect);
            Assert.True(first is > 0 and <= MostParticles, $"{path} has {first} particles at once");
            Assert.Equal(first, second);
            played.Destroy();
        }
        Assert.Empty(_complaints);
    }

    /// <summary>Switches it on and off again, as a pool does. Returns how many particles there were at once.</summary>
    private int Play(BaseEffect effect)
    {
        effect.Object.Active = true;
        int most = 0;
        for (float time = 0; time < effect.duration; time += 0.02f)
        {
            _application.Frame(0.02);
            most = Math.Max(most, effect.particleSystems.Sum(static system => system.Count));
        }
        Assert.All(effect.particleSystems, static system => Assert.False(system.IsAnyAlive));
        effect.Object.Active = false;
        return most;
    }
}
