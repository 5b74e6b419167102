using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Evening over the dunes: what stands behind everything until there is a home to come to.</summary>
public sealed class OpeningScreen : Component
{
    private const float Left = -480, Right = 480;

    private static readonly TextStyle Title = new()
    {
        Size = 130, Color = Rgba.Hex(0xFFF0A8), LowerColor = Rgba.Hex(0xFFB42A), Outline = 18, Drop = 7, OutlineColor = Rgba.Hex(0x3A1530),
    };

    public static OpeningScreen Open(Application application)
    {
        application.Atlases.Load("pictures/kit");
        application.Scene.Add(new Camera { Name = "Camera", HalfHeight = 512 });
        return application.Scene.Add(new OpeningScreen { Name = "Opening" });
    }

    protected override void OnCreated()
    {
        Children.Add(Sky((512, 0x3B1C5A), (200, 0x8E3A7C), (-40, 0xE46C7A), (-160, 0xFFB070), (-512, 0xFFB070)));
        var random = new Random(4);
        for (int i = 0; i < 40; i++)
        {
            Vector2 at = new(Left + random.NextSingle() * (Right - Left), 130 + 380 * random.NextSingle());
            var star = new ScenePicture { Sprite = "White", At = at, Stretch = new(0.15f + 0.3f * random.NextSingle()), Color = Rgba.Hex(0xFFF6E0, 0.7f), Depth = 1 };
            star.Object.LocalAngles = new(0, 0, 45);
            Children.Add(star);
        }
        for (int i = 0; i < 3; i++)
            Children.Add(new ScenePicture { Sprite = "Glow", At = new(0, -60), Stretch = new(8 - 2 * i), Color = Rgba.Hex(0xFFD9A0, 0.2f), IsLight = true, Depth = 2 });
        Children.Add(Sun(new(0, -60), 72));
        bool isArabic = Application.Texts.IsArabic;
        Children.Add(new Label(isArabic ? "وادي" : "Wadi", Title) { At = new(0, 300), Depth = 9 });
        Children.Add(Dune(-130, 34, 0.4f, 0xE08A5C, 0xC4664E, 3));
        Children.Add(Dune(-220, 52, 2.9f, 0xC96A4E, 0x9A3F5E, 4));
        Children.Add(Dune(-350, 44, 5.1f, 0x9A3F5E, 0x4A2156, 5));
    }

    private static Mesh Sky(params (float Height, uint Color)[] bands)
    {
        var sky = new Mesh { Name = "Sky" };
        foreach ((float height, uint color) in bands)
        {
            int left = sky.Add(new(Left, height), Rgba.Hex(color)), right = sky.Add(new(Right, height), Rgba.Hex(color));
            if (left > 0) sky.AddQuad(left - 2, left, right, right - 2);
        }
        return sky;
    }

    private static Mesh Sun(Vector2 middle, float radius)
    {
        var sun = new Mesh { Name = "Sun", At = middle, Depth = 3 };
        Rgba light = Rgba.Hex(0xFFEBC4);
        int centre = sun.Add(Vector2.Zero, light);
        for (int i = 0; i < 64; i++) sun.Add(radius * new Vector2(MathF.Cos(i * MathF.Tau / 64), MathF.Sin(i * MathF.Tau / 64)), light);
        for (int i = 0; i < 64; i++) sun.AddTriangle(centre, centre + 1 + i, centre + 1 + (i + 1) % 64);
        return sun;
    }

    /// <summary>Ground whose crest rises and falls, lit from behind.</summary>
    private static Mesh Dune(float height, float swing, float start, uint crest, uint foot, int depth)
    {
        var dune = new Mesh { Name = "Dune", Depth = depth };
        for (float x = Left; x <= Right; x += 20)
        {
            float top = height + swing * MathF.Sin(start + x / 170) + swing / 3 * MathF.Sin(start * 2 + x / 71);
            int upper = dune.Add(new(x, top), Rgba.Hex(crest)), lower = dune.Add(new(x, -512), Rgba.Hex(foot));
            if (upper > 0) dune.AddQuad(upper - 2, upper, lower, lower - 2);
        }
        return dune;
    }
}
