using System.Globalization;
using System.Numerics;
using Wadi.Engine;

namespace Wadi.Rules;

/// <summary>What the object tells its views, and what it notes down for those who compare two devices.</summary>
public abstract partial class BaseObject
{
    private static readonly ObjectDirection[] EightDirections =
    [
        ObjectDirection.Top, ObjectDirection.TopRightCenter, ObjectDirection.Right, ObjectDirection.BottomRightCenter,
        ObjectDirection.Bottom, ObjectDirection.BottomLeftCenter, ObjectDirection.Left, ObjectDirection.TopLeftCenter,
    ];

    private ObjectView? _prefab;
    private bool _isCircleShown;

    /// <summary>The object's view. There is always one, if only a quiet one.</summary>
    public ObjectView prefab
    {
        get => _prefab ??= new QuietView { owner = this, unitType = objectType, team = objectTeam };
        protected set => _prefab = value;
    }

    /// <summary>The view of a troop that stands on a building.</summary>
    public ObjectView? unitPrefab { get; protected set; }

    /// <summary>The facing, and the tile difference and the angle from which it came: degrees clockwise from straight up.</summary>
    public ObjectDirection objectDirection;
    public Vector2 direction;
    public float angle;

    public void SetDirection(Node tile) => SetDirection(tile.xPos, tile.yPos);

    /// <summary>Faces a tile.</summary>
    public virtual void SetDirection(int x, int y)
    {
        if (TurnTo(x, y)) objectDirection = EightDirections[(int)((angle + 22.5f) / 45) % 8];
        if (!IsSpell()) ShowState();
    }

    /// <summary>Finds the angle to a tile; false on the object's own, where there is nowhere to turn.</summary>
    protected bool TurnTo(int x, int y)
    {
        direction = new(x - currentStandingTile.xPos, y - currentStandingTile.yPos);
        if (Mathi.IsVectorZero(direction)) return false;
        angle = GetAngle360(direction);
        return true;
    }

    /// <summary>The angle of a direction, clockwise from straight up, 0 to 360.</summary>
    public static float GetAngle360(Vector2 to)
    {
        float angle = Mathi.Angle(Vector2.UnitY, to);
        return to.X < 0 ? 360 - angle : angle;
    }

    /// <summary>Turns towards the enemy's side.</summary>
    public virtual void SetTeamDirection() { }

    public virtual void SetSpriteAlpha(float ratio)
    {
        prefab.SetSpriteAlpha(ratio);
        unitPrefab?.SetSpriteAlpha(ratio);
    }

    /// <summary>Puts the troop on top of a building that has one.</summary>
    public virtual void AddUnitStandOnBuilding() { }

    /// <param name="range">Big tiles.</param>
    public void ShowCircle(int range)
    {
        if (_isCircleShown) return;
        _isCircleShown = true;
        prefab.ShowCircle(range);
    }

    public void HideCircle()
    {
        if (!_isCircleShown) return;
        _isCircleShown = false;
        prefab.HideCircle();
    }

    public override void AddPositionToBattleLog(Vector2 pos, string moreInfo)
    {
        if (!battle.keepsObjectLogs) return;
        if (battle.isFlip) pos = -pos;
        Note($"{moreInfo} {pos.X:0.00},{pos.Y:0.00}");
    }

    public override void AddPositionToBattleLog(string moreInfo)
    {
        if (battle.keepsObjectLogs) Note($"{moreInfo}");
    }

    public override void AddMovePathToBattleLog(List<Node> movePath, Vector2 pos, string moreInfo, bool showDebugInEditor)
    {
        if (!battle.keepsObjectLogs) return;
        (Vector2 first, Vector2 second) = battle.isFlip ? (-pos, pos) : (pos, -pos);
        string name = objectTestName.Length > 0 ? objectTestName : NameOf(objectType, objectIndex);
        string text = string.Create(
            CultureInfo.InvariantCulture,
            $"{battle.frameNumber} {name} SetPath {target?.objectTestName} - {first.X:R},{first.Y:R}=={second.X:R},{second.Y:R}\n{name} {moreInfo} ");
        foreach (Node tile in movePath)
        {
            Node flipped = battle.Map.GetFlipNode(tile.xPos, tile.yPos);
            (Node own, Node other) = battle.isFlip ? (flipped, tile) : (tile, flipped);
            text += $"{own.xPos},{own.yPos}-{other.xPos},{other.yPos}==";
        }
        battleLog.AddLog(text + "\n");
        if (showDebugInEditor) Log.Info(text);
    }

    /// <summary>Plays the state's animation in the present direction.</summary>
    protected void ShowState() => prefab.PlayAnimation(objectDirection, GetAnimAnimation(), objectSpeedModifier);

    private void Note(FormattableString line)
    {
        string enemy = target == null ? "n" : FormattableString.Invariant($"{(int)target.objectType}-{target.objectIndex}");
        string text = FormattableString.Invariant(line);
        battleLog.AddLog(FormattableString.Invariant(
            $"{battle.frameNumber} {(int)objectType}-{objectIndex} {text} hp{objectHitPoint} st{(int)objectState} tg{enemy}\n"));
    }
}
