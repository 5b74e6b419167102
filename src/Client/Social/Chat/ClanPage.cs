using Wadi.Engine;

namespace Wadi.Client.Social;

/// <summary>What is said in the player's clan. The clan's page shows it and keeps everything round it: header, buttons and chest.</summary>
public sealed class ClanPage : Widget
{
    /// <summary>Room for something to write with, beside the clan's two buttons.</summary>
    public static readonly Rect InputArea = Rect.Between(-302, 344, 177, 408);

    private const float Top = 338, TopBelowChest = 232, Bottom = -408;

    public ClanPage()
    {
        Size = default;
        Children.Add(clanContent);
        OnShowHideTribeChestUI(isActive: true);
    }

    public EnhanceScrollContent clanContent { get; } = new() { spacing = 8 };

    /// <summary>The list gives room to the clan's chest.</summary>
    public void OnShowHideTribeChestUI(bool isActive)
    {
        float top = isActive ? TopBelowChest : Top;
        (clanContent.At, clanContent.Size) = (new(0, (top + Bottom) / 2), new(612, top - Bottom));
    }
}
