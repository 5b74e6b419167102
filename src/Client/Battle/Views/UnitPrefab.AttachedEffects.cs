using System.Numerics;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Battles;

// Positions of the effects that are attached to a unit and turn with it.
public sealed partial class UnitPrefab
{
    /// <summary>
    /// Positions of the muzzle of the gun on wheels for each drawn direction, from straight up over left to straight down.
    /// </summary>
    private static readonly Vector2[] MuzzleOffsetsByDirection =
        [new(0, 25.8f), new(-5.7f, 24.9f), new(-11.1f, 21.6f), new(-15.3f, 17.4f), new(-16.2f, 12), new(-11.1f, 7.8f), new(-11.1f, 3.9f),
            new(-5.4f, 0.6f), default];

    private int _clipDirectionIndex;
    private bool _isClipMirrored;

    protected override void UpdatePosition(ObjectViewPart part, SceneObject effect)
    {
        base.UpdatePosition(part, effect);
        int side = _isClipMirrored ? -1 : 1, row = Math.Max(0, _clipDirectionIndex);
        bool isMuzzle = part == ObjectViewPart.Charge && unitType == UnitType.ZapMachine;
        if (isMuzzle) effect.LocalPosition = new(MuzzleOffsetsByDirection[row] * new Vector2(side, 1), 0);
        if (isMuzzle || part == ObjectViewPart.Wings) effect.LocalAngles = new(0, 0, side * DegreesPerDirection * row);
    }
}
