using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client;

/// <summary>The picture of a building or tower.</summary>
public sealed class BuildingPrefab : BaseFightPrefab
{
    private readonly DrawnPart _shadow = new() { Name = "Shadow", isShadow = true }, _house = new() { Name = "House" }, _roof = new() { Name = "Roof" };
    private readonly Token _token = new() { Size = 1.6f };
    private UnitAnimationType oldActionType;
    private BuildingDirection oldDirection;
    private bool isAnimInit;
    private float _headHeight = 40;

    public override float HeadHeight => _headHeight;

    /// <summary>The art's name: that of the template without its side.</summary>
    public string buildingName => prefabName.Replace("Player", "", StringComparison.Ordinal).Replace("Enemy", "", StringComparison.Ordinal);

    public override void Init()
    {
        base.Init();
        isAnimInit = false;
    }

    public override void SetTeam(ObjectTeam team)
    {
        base.SetTeam(team);
        _token.Wear(team);
        // The player's own towers carry their bars at their feet, where no enemy fights in front of them.
        bool isOwnTower = team == ObjectTeam.PlayerTeam && owner.IsHardTarget();
        objectStatusBar.At = new(0, isOwnTower ? -0.5f * owner.unitReference.sizeOnMapY * (float)MapManager.nodeSizeY * 2 - 6 : _headHeight + 7);
    }

    public override void PlayAnimation(BuildingDirection unitDirection, UnitAnimationType actionType, float speed)
    {
        if (actionType != UnitAnimationType.Attack)
        {
            if (isAnimInit && unitDirection == oldDirection && actionType == oldActionType && speed > 0) return;
            (isAnimInit, oldDirection) = (true, unitDirection);
        }
        oldActionType = actionType;
        Play($"_{Global.unitAnimationTypeString[(int)actionType]}_{Global.buildingDirectionString[(int)unitDirection]}", speed);
    }

    /// <summary>The roof opens.</summary>
    public override void PlayAnimationFortress(float speed) => _roof.Player.Play("Roof");

    protected override void TakeSheet(PictureQuality quality)
    {
        string name = buildingName;
        Atlas sheet = Application.Get<FightSheets>().Get("buildings/" + name, quality);
        _token.Show(sheet.Sprites.Count == 0 ? name : null);
        _house.Picture.Sprite = sheet.Find(name);
        _shadow.Picture.Sprite = sheet.Find(name + "_Shadow");
        _roof.Picture.Sprite = sheet.Find("Roof");
        foreach (DrawnPart part in Drawn) part.Player.Library = sheet.Clips;
        AtlasSprite? highest = sheet.Find("Roof") ?? sheet.Find(name);
        if (highest != null) _headHeight = highest.Piece.Place.EndY - highest.Pivot.Y * highest.Size.Y;
    }

    protected override void OnCreated()
    {
        foreach (DrawnPart part in new[] { _shadow, _house, _roof })
        {
            part.defaultClipName = buildingName;
            AddPart(part);
        }
        Children.Add(_token);
        base.OnCreated();
    }

    private void Play(string ending, float speed)
    {
        foreach (DrawnPart part in Drawn)
        {
            if (!part.Player.Play(part.defaultClipName + ending + (part.isShadow ? "_Shadow" : ""))) continue;
            part.Player.Speed = speed > 0 ? speed : 1;
        }
    }
}
