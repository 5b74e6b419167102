using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Listens to a kind of news for as long as its object is on.</summary>
public sealed class Hears<T>(Action<T> heard) : Component where T : BaseUIEvent
{
    protected override void OnEnabled() => EventManager.Instance.AddListener<T>(Hear);
    protected override void OnDisabled() => EventManager.Instance.RemoveListener<T>(Hear);

    private void Hear(T news) => heard(news);
}
