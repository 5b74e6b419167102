using System.Numerics;

namespace Wadi.Rules;

/// <summary>Answers that an opponent by rules has decided on and plays a little later, the first to come in front.</summary>
public sealed class AICardQueue(Battle battle, AIManager ai)
{
    /// <param name="time">Seconds of the battle.</param>
    /// <param name="elixirValue">Of two for the same card the higher one stays.</param>
    private readonly record struct AIQueueCard(CardType cardType, float time, float elixirValue, Vector2 position);

    private readonly List<AIQueueCard> _queueCards = [];

    public void AddCardToDrop(CardType cardType, float time, float elixirValue, Vector2 position)
    {
        if (time < battle.World.physicsBattleTime) return;
        var card = new AIQueueCard(cardType, time, elixirValue, position);
        int place = _queueCards.FindIndex(queued => queued.cardType == cardType || time < queued.time);
        if (place < 0) _queueCards.Add(card);
        else if (_queueCards[place].cardType != cardType) _queueCards.Insert(place, card);
        else if (elixirValue > _queueCards[place].elixirValue) _queueCards[place] = card;
    }

    /// <summary>Plays what is due. A card that is too dear for now holds up those behind it.</summary>
    public void DoUpdateCardToDrop()
    {
        while (_queueCards.Count > 0 && _queueCards[0] is var first && first.time <= battle.World.physicsBattleTime && ai.CanPay(first.cardType))
        {
            ai.AddUnit(first.cardType, first.position);
            _queueCards.RemoveAt(0);
        }
    }
}
