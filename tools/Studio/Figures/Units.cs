namespace Wadi.Studio;

/// <summary>
/// All that walk, ride and fly over the battleground, each on a sheet of its own. Clips are called NAME_MOVE_DIRECTION, as in
/// "Butcher_w_3", those of the shadow under it "Butcher_w_3_s".
/// </summary>
internal static class Units
{
    public static IReadOnlyList<Figure> Cast { get; } =
    [
        new Airship(), new Alghoul(), new Archer(), new ArmoredKnight(), new Bat(), new Bomber(), new Brawler(), new Butcher(),
        new Explorer(), new Giant(), new Horseman(), new Mercenary(), new MiniAlghoul(), new Ottoman(), new Phoenix(), new Poet(),
        new PoetSmall(), new Rifleman(), new Scorpion(), new ScorpionHandler(), new SheepRider(), new Sheikh(), new PrincessBuilding(),
        new PrincessLegend(), new SheikhsSon(), new Slinger(), new Warrior(), new Ifrit(), new WorldWarTank(), new FlyingGoat(),
        new FlyingGoatSmall(), new Diver(), new ArmoredScorpion(), new Doctor(), new IceIfrit(), new GiantBat(), new LightningPhoenix(),
        new OilGiant(), new Talora(), new Orvek(),
    ];

    public static IEnumerable<Group> Groups { get; } = [.. Cast.Select(Sheet)];

    private static Group Sheet(Figure figure)
    {
        var film = new Film(figure);
        var clips = new List<Clip>();
        List<Sketch> pictures = [], shadows = [];
        void AddShields(Move move, string clip, string[] frames, int direction)
        {
            string[] shields = [.. frames.Select(name => name.Replace(figure.Name, figure.Name + "Shield"))];
            pictures.AddRange(shields.Select((name, frame) => new Sketch(name, () => film.TakeShield(name, move.Frame(frame), direction))));
            clips.Add(new(clip.Replace(figure.Name, figure.Name + "Shield"), move.Rate, move.Wrap, shields));
        }

        foreach (Move move in figure.Moves)
            for (int direction = 1; direction <= figure.Directions; direction++)
            {
                int side = direction;
                string clip = $"{move.Prefix ?? figure.Name}_{move.Code}_{direction}";
                string[] frames = [.. Enumerable.Range(0, move.Frames).Select(frame => $"{clip}_{frame}")];
                pictures.AddRange(frames.Select((name, frame) => new Sketch(name, () => film.Take(name, move.Frame(frame), side))));
                shadows.AddRange(frames.Select((name, frame) => new Sketch(name + "_s", () => film.TakeShadow(name + "_s", move.Frame(frame), side))));
                clips.Add(new(clip, move.Rate, move.Wrap, frames) { Marks = move.Hit is { } hit ? [(hit, "Hit")] : [] });
                if (figure.HasShield) AddShields(move, clip, frames, side);
                clips.Add(new(clip + "_s", move.Rate, move.Wrap, [.. frames.Select(name => name + "_s")]));
            }
        foreach (Replay replay in figure.Replays)
            clips.AddRange(clips.Where(clip => clip.Name.StartsWith(figure.Name, StringComparison.Ordinal) && clip.Name.Contains($"_{replay.Of}_")).ToArray().Select(clip =>
                clip with { Name = clip.Name.Replace($"_{replay.Of}_", $"_{replay.Code}_"), Wrap = replay.Wrap, Frames = [.. clip.Frames.Skip(replay.First)], Marks = [] }));
        return new("units/" + figure.Name, Film.Sharp * Film.InterfaceToWorld, pictures)
        {
            Clips = clips,
            FewColors = true,
            Alike = 0.03f,
            Further = new("units/" + figure.Name + "Shadow", Film.Soft * Film.InterfaceToWorld, shadows) { FewColors = true },
        };
    }
}
