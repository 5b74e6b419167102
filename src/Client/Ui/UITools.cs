using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Puts the widgets of an object and of everything below it in order, inactive ones included. Run by hand while a layout is made.</summary>
public sealed class UITools : Component
{
    public int labelDepth = 40;
    public int grayScaleSpriteDepth = 20;

    public void SetLabelDepth()
    {
        foreach (Label label in Object.GetAllBelow<Label>(evenInactive: true)) label.Depth = labelDepth;
    }

    /// <summary>Raises the sprites that an atlas of greys provides.</summary>
    public void SetGrayScaleSpriteDepth()
    {
        foreach (Sprite sprite in Object.GetAllBelow<Sprite>(evenInactive: true))
            if (sprite.Source.Name is { } name && Application.Atlases.AtlasWith(name)?.Name.Contains("GrayScale") == true)
                sprite.Depth += grayScaleSpriteDepth;
    }

    /// <summary>Anchors hold when they are switched on, not in every frame.</summary>
    public void SetAnchorForUIWidget()
    {
        foreach (Anchor anchor in Object.GetAllBelow<Anchor>(evenInactive: true)) anchor.IsFollowing = false;
    }
}
