namespace Wadi.Rules;

public enum UnitStatusBar { None, Level, LevelHealth }

public enum LevelIconType { Normal, Shield }

/// <summary>What belongs to a picture only at times.</summary>
public enum ViewPart
{
    /// <summary>The whirl of a blow all round, and of a sling before the throw.</summary>
    Whirl,

    /// <summary>The glow of who has gathered speed or strength.</summary>
    Charge,

    /// <summary>The earth thrown up above who digs.</summary>
    Trail,

    /// <summary>The wind under wings that carry too much.</summary>
    Wings,

    /// <summary>The gun on the king's roof.</summary>
    Cannon,

    /// <summary>The fire in a house when somebody comes out.</summary>
    Flare,
}

/// <summary>What a view can play.</summary>
public enum UnitAnimationType { Attack, Idle, Walk, Fly, Showing, Hiding, Charge, Explosion, React, Reveal, UnCharge, Swim }

/// <summary>The sixteen facings of a troop, from straight up over the left to straight down, then the right ones from above.</summary>
public enum ObjectDirection
{
    Invalid,
    Top,
    TopLeftAbove,
    TopLeftCenter,
    TopLeftBelow,
    Left,
    BottomLeftAbove,
    BottomLeftCenter,
    BottomLeftBelow,
    Bottom,
    TopRightAbove,
    TopRightCenter,
    TopRightBelow,
    Right,
    BottomRightAbove,
    BottomRightCenter,
    BottomRightBelow,
}
