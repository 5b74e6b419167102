using System.Numerics;
using SkiaSharp;

namespace Wadi.Studio;

/// <summary>
/// Draws a scene of a battle without the interface, to check whether the arena, buildings, troops and effects fit together.
/// </summary>
internal static class BattlePreview
{
    private const int PixelsPerInterfaceUnit = 2;

    /// <summary>
    /// Visible area in interface units. The centre of the screen is a little below the centre of the field, because the hand of cards
    /// covers the lower part.
    /// </summary>
    private static readonly SKRect VisibleArea = new(-320, -429, 320, 595);

    private static readonly (string Name, string ClipCode, int Frame, int Direction, float X, float Y, bool IsOpponent, bool IsMirrored)[] Troops =
    [
        ("Butcher", "a", 4, 2, -150, -110, false, true), ("Archer", "w", 2, 1, -141, 30, false, false), ("Mercenary", "a", 4, 3, -70, -64, false, true),
        ("Mercenary", "a", 3, 7, -40, -92, true, false), ("Rifleman", "w", 1, 1, -136, 92, false, false), ("Horseman", "w", 2, 9, 138, 40, true, false),
        ("Giant", "w", 4, 9, 146, -90, true, false), ("Phoenix", "w", 1, 2, 10, 8, false, true), ("Scorpion", "w", 1, 3, 190, 96, false, false),
        ("Scorpion", "w", 3, 2, 204, 120, false, false), ("Brawler", "a", 4, 2, 84, 74, false, true), ("Bomber", "w", 3, 8, 60, -120, true, false),
        ("SheepRider", "w", 2, 1, -180, 160, false, false), ("Slinger", "a", 4, 8, 100, -150, true, false),
    ];

    public static Raster Render(Arena arena)
    {
        Picture ground = arena.Draw(PixelsPerInterfaceUnit);
        var sprites = new List<(float Order, Action<Pen> Draw)>();
        // Sprites with a higher order are drawn later. Objects at the same place get different order offsets.
        void AddSprite(Picture picture, float x, float y, bool isOpponent, bool isMirrored = false, float pixelsPerUnit = FigureRenderer.FigurePixelsPerUnit,
            float orderOffset = 0)
        {
            Raster pixels = isOpponent ? picture.Pixels.CombineWith(picture.Patches.Select(patch => patch.Pixels).FirstOrDefault()) : picture.Pixels;
            sprites.Add((y + orderOffset, pen => DrawSprite(pen, pixels, picture.Pivot, x, y, isMirrored, pixelsPerUnit)));
        }

        void AddBuilding(string building, float x, float y, bool isOpponent, params ReadOnlySpan<string> animationNames)
        {
            AtlasDefinition group = BuildingList.Atlases.First(group => group.Name == "buildings/" + building);
            for (int i = 0; i < animationNames.Length; i++)
            {
                string animationName = animationNames[i];
                if (group.OtherResolution!.Pictures.FirstOrDefault(picture => picture.Name == animationName + "_Shadow") is { } shadow)
                    AddSprite(shadow.Make(), x, y, isOpponent, pixelsPerUnit: FigureRenderer.ShadowPixelsPerUnit, orderOffset: -1000);
                AddSprite(group.Pictures.First(picture => picture.Name == animationName).Make(), x, y, isOpponent, orderOffset: 0.01f * i);
            }
        }

        foreach ((string name, string clipCode, int frame, int direction, float x, float y, bool isOpponent, bool isMirrored) in Troops)
        {
            Figure figure = FigureList.All.First(figure => figure.Name == name);
            var camera = new FigureRenderer(figure);
            Pose pose = (figure.Animations.FirstOrDefault(move => move.ClipCode == clipCode) ?? figure.Animations[0]).GetPose(frame);
            AddSprite(camera.RenderShadow("", pose, direction), x, y, isOpponent, isMirrored, FigureRenderer.ShadowPixelsPerUnit, -1000);
            AddSprite(camera.Render("", pose, direction), x, y, isOpponent, isMirrored);
        }
        foreach (bool isOpponent in new[] { false, true })
        {
            int side = isOpponent ? -1 : 1;
            AddBuilding("Fortress", 0, side * 266.2f, isOpponent, "Fortress", "Red_Roof_Reload");
            var sheikh = FigureList.All.First(figure => figure.Name == "Sheikh");
            AddSprite(new FigureRenderer(sheikh).Render("", sheikh.Animations[1].GetPose(0), isOpponent ? 5 : 1), 0,
                side * 266.2f - 9 * TileGrid.InterfaceUnitsPerWorldUnit, isOpponent, orderOffset: 60);
            foreach (int lane in new[] { -1, 1 })
            {
                float x = lane * 140.8f, y = side * 194.6f;
                if (isOpponent && lane > 0)
                {
                    AddBuilding("Outpost", x, y, isOpponent, "DestroyedOutpost");
                    continue;
                }
                AddBuilding("Outpost", x, y, isOpponent, "Outpost");
                var princess = FigureList.All.First(figure => figure.Name == "PrincessBuilding");
                AddSprite(new FigureRenderer(princess).Render("", princess.Animations[1].GetPose(0), isOpponent ? 9 : 1), x,
                    y - (isOpponent ? 19 : 17) * TileGrid.InterfaceUnitsPerWorldUnit, isOpponent, orderOffset: 60);
            }
        }
        return Raster.Paint(VisibleArea, PixelsPerInterfaceUnit, pen =>
        {
            using SKImage image = ground.Pixels.ToImage();
            pen.DrawImage(image, TileGrid.MaxVisibleArea);
            foreach ((_, Action<Pen> draw) in sprites.OrderBy(sprite => sprite.Order)) draw(pen);
        });
    }

    private static void DrawSprite(Pen pen, Raster picture, Vector2 pivot, float x, float y, bool isMirrored, float pixelsPerUnit)
    {
        using SKImage image = picture.ToImage();
        using var _ = pen.At(x, y);
        if (isMirrored) pen.Canvas.Scale(-1, 1);
        float width = image.Width / pixelsPerUnit, height = image.Height / pixelsPerUnit;
        pen.DrawImage(image, SKRect.Create(-pivot.X * width, -(1 - pivot.Y) * height, width, height));
    }
}
