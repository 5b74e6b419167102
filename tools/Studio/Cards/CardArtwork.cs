using SkiaSharp;
using static Wadi.Studio.Outline;

namespace Wadi.Studio;

/// <summary>
/// Picture of a card: a sculpture, the camera's position, and the colours of the sky at the top and of the haze at the bottom.
/// </summary>
internal sealed record CardArtwork(string PictureName, uint SkyColor, uint HazeColor, Action<Sculpture> Build)
{
    private const float OutlineWidthPixels = 3.2f;
    private const int PixelsPerInterfaceUnit = 2, SamplesPerPixel = 3;

    /// <summary>Width of the visible area in sculpture units.</summary>
    public float Width { get; init; } = 2;

    /// <summary>Height of the visible area's centre above the ground, in sculpture units.</summary>
    public float ViewCenterHeight { get; init; } = 1.2f;

    /// <summary>Tilt of the camera in degrees. 0 looks horizontally and 90 straight down.</summary>
    public float CameraTiltDegrees { get; init; } = 12;

    public LazyPicture CardPicture => new(PictureName, RenderCard);

    private Picture RenderCard()
    {
        SKRect card = Box(0, 0, CardFramePainter.Width, CardFramePainter.Height);
        // The picture reaches a little under the card's frame, because the frame's inner edge is soft.
        SKPath window = CardFramePainter.GetCardOutline(card, GameTableReader.GetRarity(PictureName), 4);
        (int width, int height) = (CardFramePainter.Width * PixelsPerInterfaceUnit, CardFramePainter.Height * PixelsPerInterfaceUnit);
        var clay = new Sculpture();
        Build(clay);
        var camera = new Camera(CameraTiltDegrees, new(0, ViewCenterHeight, 0), Width);
        using SKImage figure = SurfaceRenderer.Render(TracedSurface.Trace(clay, camera, width, height, SamplesPerPixel), TeamColors.Red,
            OutlineWidthPixels).ToImage();
        return new(PictureName, Raster.Paint(card, PixelsPerInterfaceUnit, pen =>
        {
            using (pen.ClipTo(window))
            {
                DrawBackground(pen, card);
                DrawFigure(pen, figure, card);
            }
        }));
    }

    /// <summary>Draws the background: a large star over sand dunes.</summary>
    private void DrawBackground(Pen pen, SKRect card)
    {
        (SKColor sky, SKColor haze) = (Hue.FromRgb(SkyColor), Hue.FromRgb(HazeColor));
        float x = card.MidX, y = card.Top + card.Height * 0.42f, width = card.Width;
        pen.Fill(card, sky, Hue.Mix(sky, haze, 0.75f), haze).DrawGlow(x, y, width * 0.75f, Hue.White.WithOpacity(0.55f))
            .Fill(Star(x, y, width * 0.5f, 0.2f), Hue.White.WithOpacity(0.2f)).Fill(Star(x, y, width * 0.36f, 0.2f), Hue.White.WithOpacity(0.22f));
        DrawDune(pen, card, 0.7f, 0.08f, Hue.Mix(haze, sky, 0.35f).Darken(0.06f));
        DrawDune(pen, card, 0.82f, -0.07f, Hue.Mix(haze, sky, 0.55f).Darken(0.15f));
    }

    private static void DrawDune(Pen pen, SKRect card, float topFraction, float waveHeight, SKColor color)
    {
        float height = card.Height, y = card.Top + height * topFraction;
        pen.Fill(BuildPath(path =>
        {
            path.MoveTo(card.Left, y + height * waveHeight);
            path.CubicTo(card.Left + card.Width * 0.35f, y - height * waveHeight * 1.4f, card.Left + card.Width * 0.6f, y + height * waveHeight * 1.5f,
                card.Right, y - height * waveHeight * 0.6f);
            path.LineTo(card.Right, card.Bottom);
            path.LineTo(card.Left, card.Bottom);
            path.Close();
        }), color);
    }

    /// <summary>Draws the figure with its shadow on the background. Its right side gets a tint of the sky's colour.</summary>
    private void DrawFigure(Pen pen, SKImage figure, SKRect card)
    {
        using var shade = new SKPaint { ImageFilter = SKImageFilter.CreateDropShadowOnly(0, 3, 3, 3, Hue.Ink.WithOpacity(0.45f)) };
        pen.Canvas.DrawImage(figure, card, new SKSamplingOptions(SKFilterMode.Linear), shade);
        using var layer = new SKPaint();
        pen.Canvas.SaveLayer(layer);
        pen.DrawImage(figure, card);
        using var light = new SKPaint { BlendMode = SKBlendMode.SrcATop };
        light.Shader = SKShader.CreateLinearGradient(new(card.Left + card.Width * 0.45f, card.Top), new(card.Right, card.Bottom),
            [Hue.FromRgb(SkyColor, 0), Hue.FromRgb(SkyColor, 0.12f)], SKShaderTileMode.Clamp);
        pen.Canvas.DrawRect(card, light);
        pen.Canvas.Restore();
    }
}
