using System.Text;

namespace Wadi.Rules;

/// <summary>What one battle object notes down of its life, to find out where two devices parted.</summary>
public sealed class BattleLog
{
    private StringBuilder? _log;

    public float time;
    public int objectIndex;
    public int parentIndex;
    public ObjectTeam objectTeam;
    public string objectTestName = "";

    public string log
    {
        get => _log?.ToString() ?? "";
        set => _log = new(value);
    }

    public void AddLog(string newLog)
    {
        if (Battle.Current.canAddToLog) (_log ??= new()).Append(newLog);
    }

    /// <summary>Puts the text in front of what is there.</summary>
    public void AppendLog(string log) => (_log ??= new()).Insert(0, log);
}
