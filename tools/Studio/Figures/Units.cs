namespace Wadi.Studio;

/// <summary>
/// All that walk, ride and fly over the battleground, each on a sheet of its own. Clips are called NAME_MOVE_DIRECTION, as in
/// "Butcher_w_3", those of the shadow under it "Butcher_w_3_s".
/// </summary>
internal static class Units
{
    public static IReadOnlyList<Figure> Cast { get; } = [new Butcher()];

    public static IEnumerable<Group> Groups { get; } = [.. Cast.Select(Sheet)];

    private static Group Sheet(Figure figure)
    {
        var film = new Film(figure);
        var clips = new List<Clip>();
        List<Sketch> pictures = [], shadows = [];
        foreach (Move move in figure.Moves)
            for (int direction = 1; direction <= figure.Directions; direction++)
            {
                int side = direction;
                string clip = $"{figure.Name}_{move.Code}_{direction}", wrap = move.Loops ? "loop" : "once";
                string[] frames = [.. Enumerable.Range(0, move.Frames).Select(frame => $"{clip}_{frame}")];
                pictures.AddRange(frames.Select((name, frame) => new Sketch(name, () => film.Take(name, move.Frame(frame), side))));
                shadows.AddRange(frames.Select((name, frame) => new Sketch(name + "_s", () => film.TakeShadow(name + "_s", move.Frame(frame), side))));
                clips.Add(new(clip, move.Rate, wrap, frames));
                clips.Add(new(clip + "_s", move.Rate, wrap, [.. frames.Select(name => name + "_s")]));
            }
        return new("units/" + figure.Name, Film.Sharp * Film.InterfaceToWorld, pictures)
        {
            Clips = clips, FewColors = true,
            Further = new("units/" + figure.Name + "Shadow", Film.Soft * Film.InterfaceToWorld, shadows) { FewColors = true },
        };
    }
}
