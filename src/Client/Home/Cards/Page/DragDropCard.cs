using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Home;

/// <summary>Lets a card that looks for a place in the deck be carried there.</summary>
public sealed class DragDropCard : DragItem
{
    private const float HoverTime = 0.1f;

    private CardPrefab? hoveredCardPrefab;

    /// <summary>The page on which it looks for a place; none while it has one.</summary>
    public CardPage? cardPage { get; set; }

    public override void OnDragDropStart()
    {
        base.OnDragDropStart();
        cardPage?.OnCardPickedUp();
    }

    public override void OnDragDropMove(Vector2 delta)
    {
        base.OnDragDropMove(delta);
        Hover(Finger is { } finger ? cardPage?.battleDeck.FindCard(finger.World) : null);
    }

    // The page decides where it goes from here: nothing else may pull at it.
    public override void OnDragDropRelease(SceneObject? surface)
    {
        CardPrefab? target = hoveredCardPrefab;
        Hover(null);
        if (target != null) cardPage?.ReplaceCard(target);
        else cardPage?.CancelReplaceCard();
    }

    public override void OnDragDropCancel()
    {
        Hover(null);
        cardPage?.CancelReplaceCard();
    }

    private void Hover(CardPrefab? card)
    {
        if (card == hoveredCardPrefab) return;
        hoveredCardPrefab?.ScaleDown(HoverTime);
        hoveredCardPrefab = card;
        card?.ScaleUp(HoverTime);
    }
}
