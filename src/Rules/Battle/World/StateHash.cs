using System.Numerics;

namespace Wadi.Rules;

/// <summary>
/// Sums up the state of a battle in one number. A device that plays the server's second side sees everything mirrored:
/// it adds the mirror image, so that all devices of a battle get the same number.
/// </summary>
/// <param name="includesOwn">
/// Also adds what only this device knows or shows, to compare it with itself at another time.
/// </param>
public struct StateHash(bool isMirrored, bool includesOwn = false)
{
    private const ulong Factor = 0x9E3779B97F4A7C15;

    public ulong Value { get; private set; } = Factor;
    public readonly bool IncludesOwn => includesOwn;

    public void Add(int value)
    {
        Value = (Value ^ (uint)value) * Factor;
        Value ^= Value >> 32;
    }

    public void Add(bool value) => Add(value ? 1 : 0);

    /// <summary>-0 counts as 0.</summary>
    public void Add(float value) => Add(value == 0 ? 0 : BitConverter.SingleToInt32Bits(value));

    /// <summary>A world point or a direction.</summary>
    public void Add(Vector2 vector)
    {
        if (isMirrored) vector = -vector;
        Add(vector.X);
        Add(vector.Y);
    }

    public void Add(Node tile)
    {
        bool turns = isMirrored && tile != Node.None;
        Add(turns ? MapManager.mapTilesX - 1 - tile.xPos : tile.xPos);
        Add(turns ? MapManager.mapTilesY - 1 - tile.yPos : tile.yPos);
    }

    public void Add(ObjectTeam team) => Add((int)(isMirrored ? team.Enemy() : team));
}
