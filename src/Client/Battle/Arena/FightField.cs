using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client;

/// <summary>
/// The battlefield in the window: ground, closed zone, everything that fights, and the camera that looks at it. Below it
/// the battle's own units hold, wherever the field itself stands.
/// </summary>
public sealed class FightField : Component
{
    private FightViews? _views;

    public Battle? Battle { get; private set; }
    public FightCamera Camera { get; } = new() { Name = "Fight camera" };
    public MapRenderer Map { get; } = new() { Name = "Map" };
    public BlockAreaOverlay BlockArea { get; } = new() { Name = "Block area" };

    /// <summary>What stands on the field.</summary>
    public SceneObject Things { get; } = new("Things");

    public FieldTouch Touch { get; }

    public FightField() => Touch = new(Camera) { Name = "Touch" };

    protected override void OnCreated()
    {
        Children.Add(Touch);
        Children.Add(Map);
        Children.Add(BlockArea);
        Children.Add(Things);
        Children.Add(Camera);
    }

    /// <summary>Shows a battle that is about to begin: its objects will get their pictures here.</summary>
    public void Show(Battle battle, int mapLevel)
    {
        Unload();
        Battle = BlockArea.Battle = battle;
        battle.Views = _views = new(Things);
        Map.Init(mapLevel);
    }

    /// <summary>One step of the battle.</summary>
    public void Step()
    {
        Battle?.Fight.OnFixedUpdate();
        _views?.Follow();
    }

    /// <summary>Takes the battle back by so many steps, or as far as it remembers.</summary>
    public void GoBack(int steps)
    {
        if (Battle == null) return;
        for (int to = Math.Max(1, Battle.frameNumber - steps); to < Battle.frameNumber; to += 5)
            if (Battle.Rewind.GoBackTo(to)) break;
        _views?.Follow();
    }

    /// <summary>Ends the battle and lets its pictures go.</summary>
    public void Unload()
    {
        if (Battle == null) return;
        Battle.Fight.Unload();
        Battle = BlockArea.Battle = null;
        Map.Unload();
        Application.Get<FightSheets>().Unload();
    }

    protected override void OnUpdated() => _views?.Place(Clock.StepShare);
    protected override void OnDisabled() => Unload();
}
