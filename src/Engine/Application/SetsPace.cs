namespace Wadi.Engine;

/// <summary>
/// Says how fast game time is to run, for as long as its object is on. Where several do, their paces multiply: a single 0
/// lets time stand still, and nobody takes back what another has said.
/// </summary>
/// <param name="find">Asked whenever time is about to go on: 2 for twice as fast, 1 for whoever does not mind.</param>
public sealed class SetsPace(Func<float> find) : Component
{
    internal float Pace => find();

    protected override void OnEnabled() => Clock.Paces.Add(this);
    protected override void OnDisabled() => Clock.Paces.Remove(this);
}
