using System.Numerics;
using SkiaSharp;
using Wadi.Engine;

namespace Wadi.Glyphs;

/// <summary>
/// Draws sample texts with the game's own text layout. They show the effect of changed fonts, shaping or layout without starting the game.
/// </summary>
internal static class SampleTextWriter
{
    private static readonly Rgba InkColor = Rgba.FromHex(0x3A1530), Brown = Rgba.FromHex(0x5A2A20), Cream = Rgba.FromHex(0xFFF6E0);

    private static readonly TextStyle HeadingStyle = new() { FontName = "Lalezar", Color = Cream, OutlineColor = InkColor },
        BodyStyle = new() { FontName = "Baloo", Color = Brown };

    private const string English = "Open the chest now! Alfred's towers lost 1,240 hit points in 2:35, that is 87% of 3/5 gates (AVATAR To You).";
    private const string Arabic =
        "افتح الصندوق الآن! خسرت أبراج Alfred (اللاعب الثاني) 1,240 نقطة في 2:35، أي 87% من البوابات. هل تريد ترقية «رماة السهام» إلى المستوى 7؟";
    private const string PersianText = "صندوق جادویی را باز کن! گنج‌های پنهان در چاه ژرف می‌درخشند و ۱۲ سکه می‌گیری.";
    private const string UrduText = "کیا آپ نیا صندوق کھولنا چاہتے ہیں؟ ٹھیک ہے، پہلے یہ لڑائی جیتیں اور ۵۰ موتی لیں۔";
    private const string NamesInManyScripts = "Олег Жданов lost to Ολυμπία Γιώργου, Nguyễn Thị Hường to Əli and Қуаныш. انتصر Иван على أحمد ﷺ 2:1 №7";

    public static void WritePictures(string folder)
    {
        Directory.CreateDirectory(folder);
        WritePictures(Path.Combine(folder, "sizes.png"), Rgba.FromHex(0x9A3F5E), page =>
        {
            foreach (float size in (float[])[14, 17, 20, 23, 27, 34, 50, 72, 96])
            {
                page.Add("Battle 1,240 " + size, HeadingStyle with { Size = size, OutlineWidth = size * 0.17f, LowerOutlineOffset = size * 0.07f });
                page.Add("معركة الوادي " + size, HeadingStyle with { Size = size, OutlineWidth = size * 0.17f, LowerOutlineOffset = size * 0.07f },
                    newRow: false);
            }
        });
        WritePictures(Path.Combine(folder, "paragraphs.png"), Rgba.FromHex(0xFFF0D0), page =>
        {
            foreach (string text in (string[])[English, Arabic, PersianText, UrduText, NamesInManyScripts])
            {
                page.Add(text, BodyStyle with { Size = 19 }, width: 560);
                page.Add(text, HeadingStyle with { Size = 27, Color = Brown }, width: 560);
            }
        });
        TextStyle title = HeadingStyle with { Size = 50, OutlineWidth = 7, LowerOutlineOffset = 3 };
        WritePictures(Path.Combine(folder, "looks.png"), Rgba.FromHex(0x9A3F5E), page =>
        {
            foreach (float alpha in (float[])[1, 0.75f, 0.5f, 0.25f])
            {
                page.List.Alpha = alpha;
                page.Add("LToffy AVATAR 1,240", title);
                page.Add("المعركة الملكية", title, newRow: false);
            }
            page.List.Alpha = 1;
            page.Add("Legend أسطوري", title with { Color = Rgba.White, LowerGradientColor = Rgba.FromHex(0x6FE3E6) });
            page.Add("Shadow ظل ناعم", title with
            {
                OutlineWidth = 0,
                LowerOutlineOffset = 0,
                ShadowColor = InkColor.WithAlpha(0.6f),
                ShadowBlur = 4,
                ShadowOffset = new(0, -5)
            }, newRow: false);
            page.Add("Won [FFC845]12[-] of [b][A6F55A]20[-][/b], فاز [FFC845]أحمد[-] بـ[b]12[/b]", title with { Size = 34 });
        });
    }

    private static void WritePictures(string path, Rgba ground, Action<SampleTextLayout> fill)
    {
        const int width = 1200, height = 1100;
        var page = new SampleTextLayout(width, height);
        fill(page);
        var raster = new TextRasterizer(width, height);
        raster.Clear(ground);
        raster.Draw(page.List);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        raster.ToRgbaBytes().CopyTo(bitmap.GetPixelSpan());
        using SKData data = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(path, data.ToArray());
        Console.WriteLine(path);
    }

    /// <summary>Places texts side by side in rows, from top to bottom.</summary>
    private sealed class SampleTextLayout
    {
        private readonly FontCollection _fonts = FontCollection.LoadImmediately(ContentFolder.FindPath());
        private readonly float _pictureWidth;
        private float _rowTop, _rowHeight, _x;

        public SampleTextLayout(int width, int height)
        {
            _pictureWidth = width;
            List.BeginFrame(width, height);
            List.Transform = Matrix3x2.CreateScale(1, -1);
        }

        public DrawList List { get; } = new();

        public void Add(string text, TextStyle style, float width = 0, bool newRow = true)
        {
            var layout = new TextLayout(_fonts) { Text = text, Style = style, Width = width };
            if (newRow && _x > 0 && (width == 0 || _x + width > _pictureWidth)) (_x, _rowTop, _rowHeight) = (0, _rowTop + _rowHeight, 0);
            layout.Draw(List, new(_x + 14, -_rowTop - 10), Rgba.White);
            _x += Math.Max(width, layout.Size.X) + 24;
            _rowHeight = Math.Max(_rowHeight, layout.Size.Y + 6);
        }
    }
}
