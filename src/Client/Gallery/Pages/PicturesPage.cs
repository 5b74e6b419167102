/*
 * Builds a page of sprites in three bands: falcons flying to and fro, eight still falcons each
 * dressed in another look, and four faces from the emotes sheet. Build takes the clips from
 * GalleryToys, puts the pictures into niches and only then sets them going; ShowFaces fills the
 * lowest row.
 */
using Wadi.Engine;

namespace Wadi.Client;

/// <summary>Sprites in the world: clips, mirrored flight, both teams' colours, tints and flashes.</summary>
internal sealed class PicturesPage : GalleryPage
{
    public override string Name => "pictures";
    public override string English => "Pictures";
    public override string Arabic => "الصور";

    public override void Build(Widget root)
    {
        ClipLibrary clips = GalleryToys.Load(Application.Current).Clips;
        ScenePicture Falcon(float scale, int variant = 1)
        {
            // Each falcon gets its own player over the shared clips, since the looks below change
            // the speed of one bird alone.
            var falcon = new ScenePicture { Variant = variant, Parts = { new ClipPlayer(clips, "Flap") } };
            falcon.Object.Scale = scale;
            return falcon;
        }

        // The nearer bird is larger, and below it also takes less time for its round: 9, 7 and 5
        // seconds.
        ScenePicture far = Falcon(0.6f, 2), middle = Falcon(0.9f), near = Falcon(1.3f);
        root.Children.Add(Exhibit.Niche(new(0, 272), new(546, 236), "", Exhibit.Sky(new(530, 220)), far, middle, near));
        // Only after the niche has joined the page, because Fly reaches the tweens through the
        // falcon's Application.
        Fly(far, 70, 9, 0.2f);
        Fly(middle, 20, 7, 0.62f);
        Fly(near, -36, 5, 0.35f);

        (string English, string Arabic, Action<ScenePicture> Dress)[] looks =
        [
            ("As painted", "كما رُسم", _ => { }),
            ("Other team", "الفريق الآخر", falcon => falcon.Variant = 2),
            ("Frozen", "متجمّد", falcon => (falcon.Added, falcon.Get<ClipPlayer>()!.Speed) = (Tint.From(0, 0.24f, 0.45f), 0)),
            ("Raging", "هائج", falcon => (falcon.Added, falcon.Get<ClipPlayer>()!.Speed) = (Tint.From(0.6f, 0, 0.16f), 2)),
            ("Hit", "مصاب", falcon => falcon.CallLater(() => falcon.FlashUp(Tint.From(0.8f, 0.8f, 0.8f), 0.12f), 0.1f, every: 0.8f)),
            ("Slowed", "بطيء", falcon => (falcon.Added, falcon.Get<ClipPlayer>()!.Speed) = (Tint.From(-0.3f, -0.3f, -0.3f), 0.4f)),
            ("Hidden", "مختفٍ", falcon => falcon.Object.Alpha = 0.45f),
            ("Grey", "رمادي", falcon => falcon.Object.Grey = true),
        ];
        for (int i = 0; i < looks.Length; i++)
        {
            ScenePicture falcon = Falcon(1);
            falcon.At = new(0, 10);
            // Four columns 137 apart are centred when the first stands at -1.5 * 137 = -205.5; the
            // eight looks fill two rows.
            root.Children.Add(Exhibit.Niche(Exhibit.Cell(i, 4, new(-205.5f, 70), new(137, 153)), new(130, 146), Say(looks[i].English, looks[i].Arabic), falcon));
            // Dressed last, once the falcon is on the page, as a look may start a repeated call on
            // it.
            looks[i].Dress(falcon);
        }
        ShowFaces(root);
    }

    /// <summary>Clips from a sheet of the game, and one picture of it in both qualities.</summary>
    private static void ShowFaces(Widget root)
    {
        // The same sheet in two qualities. The last two faces take the same picture at the same
        // stretch from either one, so only the quality differs.
        Atlas fine = Application.Current.Atlases.Load("pictures/emotes"), coarse = Application.Current.Atlases.Load("pictures/emotes", PictureQuality.Half);
        (string Caption, ScenePicture Face)[] faces =
        [
            (Say("Laughs", "يضحك"), new() { Stretch = new(1.6f), Parts = { new ClipPlayer(fine.Clips, "EmoteLaugh") } }),
            (Say("Cries", "يبكي"), new() { Stretch = new(1.4f), Parts = { new ClipPlayer(fine.Clips, "EmoteCry") } }),
            (Say("Fine", "دقة عالية"), new() { Sprite = fine.Find("EmoteHappy0"), Stretch = new(1.6f) }),
            (Say("Coarse", "دقة منخفضة"), new() { Sprite = coarse.Find("EmoteHappy0"), Stretch = new(1.6f) }),
        ];
        for (int i = 0; i < faces.Length; i++)
        {
            faces[i].Face.At = new(0, 14);
            root.Children.Add(Exhibit.Niche(Exhibit.Cell(i, 4, new(-205.5f, -275), new(137, 0)), new(130, 230), faces[i].Caption, faces[i].Face));
        }
    }

    /// <summary>To and fro, turning at both ends, and gently up and down.</summary>
    private static void Fly(ScenePicture falcon, float height, float seconds, float start) =>
        falcon.Application.Tweens.Number(falcon.Object, start, start + 1, seconds, share =>
        {
            // The part of the round, from 0 to 1. At 0 the falcon is at x = 215, at 0.25 in the
            // middle, at 0.5 at -215, then it goes back. It is painted facing left, so the way
            // back is mirrored. Start and start + 1 give the same place, and the sine makes three
            // whole waves, so the repeat doesn't jump.
            float way = share % 1;
            falcon.Mirrored = way > 0.5f;
            falcon.At = new((MathF.Abs(way - 0.5f) - 0.25f) * 4 * 215, height + 8 * MathF.Sin(way * 6 * MathF.PI));
        }).Repeat();
}
