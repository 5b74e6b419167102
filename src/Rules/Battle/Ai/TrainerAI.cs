using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// The opponent of the first battles. It follows a script: no hand, no elixir, and of the battle it knows only the time
/// and whether its own king has been woken.
/// </summary>
public sealed class TrainerAI : Opponent
{
    /// <summary>Steps from one look at the script to the next: half a second.</summary>
    private const int StepsBetweenChecks = 20;

    /// <summary>An action of the script, and when it is due next. The script itself is shared and stays as it is.</summary>
    private struct Plan(AICardAction action)
    {
        public readonly AICardAction action = action;
        public int dueMilliseconds = action.releaseTimeMilliseconds;
    }

    private readonly List<Plan> _plans = [];
    private int _stepsToCheck;

    public TrainerAI(Battle battle, ObjectTeam team, int seed, TrainerAIReference script) : base(battle, team, seed)
    {
        foreach (AICardAction action in script.cardReleaseActions)
            if (action.cardsType.Length > 0) _plans.Add(new(action));
    }

    public override void DoUpdate()
    {
        if (_stepsToCheck-- > 0) return;
        _stepsToCheck = StepsBetweenChecks - 1;
        CheckToReleaseCard();
    }

    /// <summary>Plays whatever is due, in the order of the script.</summary>
    private void CheckToReleaseCard()
    {
        for (int i = 0; i < _plans.Count; i++)
        {
            Plan plan = _plans[i];
            if (!IsDue(plan)) continue;
            PlayCardOf(plan.action);
            if (plan.action.loopTimeSeconds <= 0)
            {
                _plans.RemoveAt(i--);
                continue;
            }
            int pause = plan.action.loopTimeSeconds * 1000;
            // What waits for the king counts from the second in which it was played; all else keeps to its times.
            plan.dueMilliseconds = plan.action.deployWhen == DeployWhen.NONE ? plan.dueMilliseconds + pause : (int)battle.State.battleTime * 1000 + pause;
            _plans[i] = plan;
        }
    }

    private bool IsDue(in Plan plan) => battle.State.battleTime >= plan.dueMilliseconds / 1000f && plan.action.deployWhen switch
    {
        DeployWhen.NONE => true,
        DeployWhen.KING_TOWER_FIRST_ATTACKED => IsKingAwake(),
        _ => false,
    };

    private bool IsKingAwake()
    {
        foreach (BaseBuilding building in battle.World.BuildingsOf(Team))
            if (building.IsKingGetAttacked()) return true;
        return false;
    }

    private void PlayCardOf(AICardAction action)
    {
        int card = ChooseCard(action);
        bool isSecondPlace = action.xPos2 != -1 && random.Next(2) == 1;
        Vector2 at = isSecondPlace ? new(action.xPos2, action.yPos2) : new(action.xPos1, action.yPos1);
        Release(action.cardsType[card], action.cardLevel[card], at);
    }

    /// <summary>Each card in turn gets its chance; if none takes it, the first one is played.</summary>
    private int ChooseCard(AICardAction action)
    {
        int chances = Math.Min(action.deployChances.Length, action.cardsType.Length);
        if (action.cardsType.Length > 1)
            for (int i = 0; i < chances; i++)
                if (action.deployChances[i] >= random.Next(100)) return i;
        return 0;
    }
}
