using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>What lies on every field, each in the colours and forms of its place.</summary>
internal static class Battleground
{
    /// <summary>The field: a low terrace with a kerb of single stones.</summary>
    public static void Terrace(this Terrain land, SKColor floor, SKColor light, SKColor kerb, SKColor side)
    {
        SKPath edge = Round(Tiles.Field.Inset(-11), 17);
        land.Paint.Shade(edge, 4, 7, 0.35f).Fill(Round(Tiles.Field.Inset(-14), 19), side);
        land.Level(edge, 0, 1.6f);
        using (var stones = new SKPathBuilder())
        {
            const float thick = 9;
            SKRect field = Tiles.Field;
            int across = 18, down = 30;
            for (int i = 0; i < across; i++)
                foreach (float y in new[] { field.Top - thick, field.Bottom })
                    stones.AddRoundRect(Box(field.Left + i * field.Width / across + 0.7f, y + 0.4f, field.Width / across - 1.4f, thick - 0.8f), 2.5f, 2.5f);
            for (int i = 0; i < down; i++)
                foreach (float x in new[] { field.Left - thick, field.Right })
                    stones.AddRoundRect(Box(x + 0.4f, field.Top + i * field.Height / down + 0.7f, thick - 0.8f, field.Height / down - 1.4f), 2.5f, 2.5f);
            SKPath kerbs = stones.Detach();
            land.Paint.Fill(kerbs, kerb);
            land.Raise(kerbs, 3.2f, 1.6f);
        }
        land.Paint.Fill(Tiles.Field, floor);
        for (int row = 0; row < 32; row++)
            for (int column = 0; column < 18; column++)
                if ((row + column) % 2 == 0) land.Paint.Fill(Tiles.Box(2 * column, 2 * row, 2, 2), light);
    }

    /// <summary>Both lanes and the cross roads behind the towers, paved with worn stones.</summary>
    public static void Roads(this Terrain land, SKColor bed, SKColor paving, SKColor rim)
    {
        SKRect middle = new(Tiles.X(Tiles.LeftLane), Tiles.Y(57), Tiles.X(Tiles.RightLane), Tiles.Y(7));
        SKPath line = Round(middle, 40);
        land.Paint.Line(line, 58, rim).Line(line, 52, bed);
        land.Raise(line.Widen(57), 0.8f, 1);
        using var stones = new SKPathBuilder();
        const float size = 16.8f;
        int number = 0;
        using var way = new SKPathMeasure(line);
        int rows = (int)(way.Length / size);
        for (int row = 0; row < rows; row++)
            for (int side = -1; side <= 1; side++)
            {
                // The middle stones lie half a step ahead; in the bends the inner ones are shorter.
                way.GetPositionAndTangent((row + (side == 0 ? 0.5f : 0)) * way.Length / rows, out SKPoint at, out SKPoint ahead);
                if (InWadi(at.Y)) continue;
                SKPath stone = Stone(at.X - ahead.Y * side * size, at.Y + ahead.X * side * size, size, Bends(at, middle) ? size * (1 - 0.34f * side) : size, ++number);
                stones.AddPath(stone.Turn(float.RadiansToDegrees(MathF.Atan2(ahead.Y, ahead.X)) + 90, stone.Bounds.MidX, stone.Bounds.MidY));
            }
        SKPath pavement = stones.Detach();
        land.Paint.Fill(pavement, paving);
        land.Raise(pavement, 0.9f, 1.4f);
    }

    private static bool InWadi(float y) => y > Tiles.Y(Tiles.WadiTop) - 8 && y < Tiles.Y(Tiles.WadiFoot) + 8;

    private static bool Bends(SKPoint at, SKRect road) => MathF.Min(at.X - road.Left, road.Right - at.X) is > 1 and < 39 && MathF.Min(at.Y - road.Top, road.Bottom - at.Y) is > 1 and < 39;

    /// <summary>No two are quite alike.</summary>
    private static SKPath Stone(float x, float y, float width, float height, int number)
    {
        float Odd(int seed) => 1.6f * (Grain.At(number, seed) - 0.5f);
        return Round(Box(x - width / 2 + 1 + Odd(1), y - height / 2 + 1 + Odd(2), width - 2 + Odd(3), height - 2 + Odd(4)), 4);
    }

    /// <summary>A large star let into the ground before each king's tower.</summary>
    public static void Medallions(this Terrain land, SKColor light, float strength = 0.36f)
    {
        foreach ((float row, SKColor team) in new[] { (20f, Hue.Player), (44f, Hue.Opponent) })
            using (land.Paint.At(0, Tiles.Y(row)))
            {
                land.Paint.Canvas.Scale(1, 0.8f);
                land.Paint.Fill(Star(0, 0, 62), team.Fade(strength * 0.55f)).Fill(Star(0, 0, 50), light).Fill(Star(0, 0, 40), team.Fade(strength))
                    .Fill(Disc(0, 0, 20), light).Fill(Star(0, 0, 13), team.Fade(strength * 1.4f));
            }
    }

    /// <summary>Where the towers stand, framed in their player's colour.</summary>
    public static void Plinths(this Terrain land, SKColor stone)
    {
        foreach ((float column, float row, bool isKing) in new[] { (18f, 6f, true), (7, 13, false), (29, 13, false) })
            foreach (bool isOpponent in new[] { false, true })
            {
                float x = Tiles.X(column), y = Tiles.Y(isOpponent ? 64 - row : row), width = (isKing ? 8.4f : 6.4f) * Tiles.Width, height = (isKing ? 8.4f : 6.4f) * Tiles.Height;
                SKRect place = Box(x - width / 2, y - height / 2, width, height);
                SKColor team = isOpponent ? Hue.Opponent : Hue.Player;
                land.Paint.Shade(Round(place, 9), 2, 5, 0.35f).Fill(Round(place, 9), Hue.Mix(team, stone, 0.35f)).Fill(Round(place.Inset(5), 6), stone);
                land.Level(Round(place, 9), 3, 1.2f).Raise(Round(place.Inset(5), 6), -1, 1);
            }
    }

    /// <summary>The riverbed from one side of the picture to the other, with banks that nobody has straightened.</summary>
    public static void Channel(this Terrain land, SKColor bank, SKColor bed, float wild = 3)
    {
        // What lies deep is seen farther down the screen.
        float top = Tiles.Y(Tiles.WadiTop) - 11, foot = Tiles.Y(Tiles.WadiFoot) - 1;
        land.Paint.Fill(Stream(top - 9, foot + 9, wild), bank.Fade(0.55f)).Fill(Stream(top - 5, foot + 5, wild), bank).Fill(Stream(top + 2, foot - 2, wild), bed);
        land.Level(Stream(top, foot, wild), -21, 5);
    }

    private static SKPath Stream(float top, float foot, float wild) => Curve(path =>
    {
        const float step = 6;
        float Bank(float x, float seed) => wild * 2 * (Grain.Rough(x / 46 + seed, seed) - 0.5f);
        path.MoveTo(Tiles.View.Left - 9, top + Bank(Tiles.View.Left, 3));
        for (float x = Tiles.View.Left; x <= Tiles.View.Right + 9; x += step) path.LineTo(x, top + Bank(x, 3));
        for (float x = Tiles.View.Right + 9; x >= Tiles.View.Left - 9; x -= step) path.LineTo(x, foot + Bank(x, 40));
        path.Close();
    });
}
