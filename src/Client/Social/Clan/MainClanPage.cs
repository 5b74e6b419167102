using Wadi.Client.Home;

namespace Wadi.Client.Social;

/// <summary>The player's clan, or the way into one.</summary>
public sealed class MainClanPage : BasePage
{
    protected override void OnCreated()
    {
        base.OnCreated();
        Room.Children.Add(new ComingSoon("Clan", "Text_Clan", "Soon_Clan"));
    }
}
