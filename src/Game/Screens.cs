using Wadi.Client.Shell;
using Wadi.Engine;
using Wadi.Gallery;

namespace Wadi.Game;

/// <summary>Whatever the program can open or take a picture of, by name.</summary>
internal static class Screens
{
    public static IReadOnlyDictionary<string, Action<Application>> All { get; } = new Dictionary<string, Action<Application>>([.. Shots.All, .. Exhibition.All]);
}
