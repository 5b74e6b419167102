using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>A window with a pointed top, for chest slots, prizes and offers. Only its sides are stretched.</summary>
public sealed class Alcove : Sprite
{
    public Alcove(AlcoveLook look) : base($"Alcove{look}") => Look = look;

    public AlcoveLook Look
    {
        get;
        set
        {
            field = value;
            Source = $"Alcove{value}";
        }
    }
}

public enum AlcoveLook { Cream, Gold, Sand, Teal, Dusk, Night, Green, Violet, Pink }
