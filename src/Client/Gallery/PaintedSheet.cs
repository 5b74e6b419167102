using System.Globalization;
using System.Numerics;
using System.Text;
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>One painted picture of a sheet.</summary>
internal sealed record PaintedPart(string Name, Painter Picture)
{
    /// <summary>Width of the edges that keep their size when the part is stretched.</summary>
    public int Margin { get; init; }

    /// <summary>The point that stands on an object's position, as a share from the lower left corner.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>Above 0 it is drawn over the part before it when that variant is asked for.</summary>
    public int Variant { get; init; }
}

/// <summary>Lays painted parts in rows onto a sheet that the application's atlases know from then on.</summary>
internal static class PaintedSheet
{
    private const int Size = 1024, Gap = 4;

    /// <param name="clips">Further lines for the sheet's list.</param>
    public static Atlas Load(Application application, string name, IEnumerable<PaintedPart> parts, string clips = "")
    {
        var pixels = new byte[Size * Size * 4];
        var list = new StringBuilder();
        list.Append(CultureInfo.InvariantCulture, $"sheet\t{name}\t{Size}\t{Size}\t{Painter.Density}\n");
        int x = Gap, y = Gap, rowHeight = 0;
        foreach (PaintedPart part in parts)
        {
            (int width, int height) = (part.Picture.Width, part.Picture.Height);
            if (x + width + Gap > Size) (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
            part.Picture.CopyTo(pixels, Size, x, y);
            list.Append(CultureInfo.InvariantCulture, $"pivot\t{part.Pivot.X}\t{part.Pivot.Y}\n");
            if (part.Variant > 0) list.Append(CultureInfo.InvariantCulture, $"patch\t{part.Variant}\t{x}\t{y}\t{width}\t{height}\t0\t0");
            else list.Append(CultureInfo.InvariantCulture, $"sprite\t{part.Name}\t{x}\t{y}\t{width}\t{height}\t0\t0\t{width}\t{height}");
            int edge = part.Margin * Painter.Density;
            if (edge > 0) list.Append(CultureInfo.InvariantCulture, $"\t{edge}\t{edge}\t{edge}\t{edge}");
            list.Append('\n');
            x += width + Gap;
            rowHeight = Math.Max(rowHeight, height);
        }
        Atlas atlas = Atlas.Read(name, list.Append(clips).ToString());
        atlas.Textures[0].SetPixels(pixels, Size, Size);
        application.Atlases.Refer(name, atlas);
        return atlas;
    }
}
