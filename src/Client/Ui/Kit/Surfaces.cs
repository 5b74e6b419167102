using Wadi.Engine;

namespace Wadi.Client;

/// <summary>A carved walnut frame round woven linen, for panels and popups.</summary>
public sealed class Frame(bool hasStuds = true) : Sprite(hasStuds ? "Panel" : "PanelPlain");

/// <summary>A window with a pointed top, for chest slots, prizes and offers. Only its sides are stretched.</summary>
public sealed class Alcove : Sprite
{
    private AlcoveLook _look;

    public Alcove(AlcoveLook look) : base("Alcove" + look) => _look = look;

    public AlcoveLook Look
    {
        get => _look;
        set => Source = "Alcove" + (_look = value);
    }
}

public enum AlcoveLook { Cream, Gold, Sand, Teal, Dusk, Night, Green, Violet, Pink }

/// <summary>A line of a list.</summary>
public sealed class ListRow : Sprite
{
    private RowLook _look;

    public ListRow(RowLook look = RowLook.Plain) => Look = look;

    public RowLook Look
    {
        get => _look;
        set => Source = (_look = value) == RowLook.Plain ? "Row" : "Row" + value;
    }
}

/// <summary>Whose row it is, or what it is about.</summary>
public enum RowLook { Plain, Own, Battle, Gold }
