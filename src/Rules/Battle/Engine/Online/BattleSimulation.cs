namespace Wadi.Rules;

/// <summary>Plays a player's recorded cards through the line to a server, to see what it makes of them.</summary>
public sealed class BattleSimulation(Battle battle)
{
    /// <summary>Steps that a card needs to come back from the server, and some to spare.</summary>
    private const int Ahead = 100;

    private readonly List<InputData> inputList = [];

    public bool isDataRead { get; private set; }

    /// <param name="replayData">Written as replays are.</param>
    public void ReadData(string replayData)
    {
        using GameData.InUse tables = battle.EnterWithTables();
        InputData.ReadAll(replayData, inputList);
        isDataRead = true;
    }

    /// <summary>With each step.</summary>
    internal void OnFixedUpdate()
    {
        for (int i = 0; i < inputList.Count; i++)
        {
            InputData input = inputList[i];
            if (battle.frameNumber < input.releaseFrame - Ahead) continue;
            inputList.RemoveAt(i--);
            if (input.actionType == InputAction.ReleaseCard) battle.Link?.SendRelease((CardType)input.cardOrUnitType, input.Place);
        }
    }
}
