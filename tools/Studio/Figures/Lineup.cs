using SkiaSharp;

namespace Wadi.Studio;

/// <summary>Figures to look at: their moves from several sides, and whether their black outline alone tells who they are.</summary>
internal static class Lineup
{
    private static readonly SKColor Ground = Hue.Of(0xF0CF94);

    /// <summary>A row for each direction, a column for each frame; the last rows are mere outlines.</summary>
    public static void Write(string path, Figure figure, params ReadOnlySpan<int> directions)
    {
        var film = new Film(figure);
        (Pose Pose, int Direction, bool Dark)[][] rows =
        [
            .. directions.ToArray().Append(-directions[1]).Select(direction => figure.Moves
                .SelectMany(move => Enumerable.Range(0, move.Frames).Where(frame => move.Code == "a" || frame % 2 == 0).Select(frame => move.Frame(frame)))
                .Select(pose => (pose, Math.Abs(direction), direction < 0)).ToArray()),
        ];
        Write(path, rows, cell => film.Take("", cell.Pose, cell.Direction), cell => cell.Dark);
    }

    /// <summary>Everybody from the front and from the side, in colour and as an outline, at the size that battles have.</summary>
    public static void Write(string path, IReadOnlyList<Figure> figures)
    {
        (Figure Figure, int Direction, bool Dark)[][] rows =
        [
            .. figures.Chunk(10).SelectMany(some => new[] { (1f, false), (0.75f, false), (0.75f, true) }
                .Select(kind => some.Select(figure => (figure, (int)MathF.Round(figure.Directions * kind.Item1), kind.Item2)).ToArray())),
        ];
        Write(path, rows, cell => new Film(cell.Figure).Take("", cell.Figure.Moves[0].Frame(1), cell.Direction), cell => cell.Dark);
    }

    /// <summary>A row for each: walking towards all sides, then winding up and striking. Few are shown larger.</summary>
    public static void WriteKeys(string path, IReadOnlyList<Figure> figures)
    {
        (Figure Figure, Pose Pose, int Direction, bool Dark)[][] rows = [.. figures.Select(figure =>
        {
            Move walk = figure.Moves[0], attack = figure.Moves.First(move => move.Code == "a");
            int half = figure.Directions / 2, front = figure.Directions, slanted = (int)MathF.Round(front * 0.78f);
            (Figure, Pose, int, bool) Cell(Move move, int frame, int direction, bool dark = false) =>
                (figure, move.Frame(frame).With(shield: 1), direction, dark);
            int drawn = Math.Min(3, (attack.Hit ?? 4) - 1), hit = attack.Hit ?? 4;
            return new[]
            {
                Cell(walk, 0, front), Cell(walk, 2, slanted), Cell(walk, 4, half + 1), Cell(walk, 1, 2), Cell(walk, 3, 1), Cell(attack, drawn, front),
                Cell(attack, hit, front), Cell(attack, drawn, slanted), Cell(attack, hit, slanted), Cell(attack, drawn, half + 1), Cell(attack, hit, half + 1),
                Cell(attack, hit, 2), Cell(walk, 2, slanted, true), Cell(attack, hit, slanted, true),
            };
        })];
        float size = figures.Count > 5 ? Film.Sharp : 2 * Film.Sharp;
        Write(path, rows, cell => new Film(cell.Figure, size).Take("", cell.Pose, cell.Direction), cell => cell.Dark);
    }

    private static void Write<T>(string path, T[][] rows, Func<T, Picture> take, Func<T, bool> isDark)
    {
        Picture[][] pictures = [.. rows.Select(row => row.AsParallel().AsOrdered().Select(take).ToArray())];
        SKRectI[][] areas = [.. pictures.Select(row => row.Select(picture => picture.Pixels.VisibleArea()).ToArray())];
        int[] heights = [.. areas.Select(row => row.Max(area => area.Height) + 8)];
        int width = areas.Max(row => row.Sum(area => area.Width + 12)), top = 0;
        using var bitmap = new SKBitmap(width, heights.Sum());
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(Ground);
        using var dark = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(SKColors.Black, SKBlendMode.SrcIn) };
        for (int y = 0; y < rows.Length; top += heights[y++])
        {
            int left = 6;
            for (int x = 0; x < rows[y].Length; x++)
            {
                using SKImage image = pictures[y][x].Pixels.Cut(areas[y][x]).ToImage();
                canvas.DrawImage(image, left, top + heights[y] - 4 - areas[y][x].Height, new SKSamplingOptions(), isDark(rows[y][x]) ? dark : null);
                left += areas[y][x].Width + 12;
            }
        }
        canvas.Flush();
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        PngFile.Write(path, Raster.From(bitmap));
    }
}
