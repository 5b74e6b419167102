using Wadi.Client;
using Wadi.Desktop;
using Wadi.Engine;
using Wadi.Game;

try
{
    Options options = Options.Read(args);
    if (options.Shot != null && !Shots.All.ContainsKey(options.Shot))
    {
        Console.WriteLine(string.Join('\n', Shots.All.Keys));
        return options.Shot == "" ? 0 : throw new FormatException($"There is no screen '{options.Shot}'.");
    }

    using var application = new Application(options.Shot == null ? DataFolder.ForUser("Wadi") : null);
    application.Texts.Load("KEY\tEnglish\tArabic"u8);
    application.Texts.Language = options.Language;
    application.Screen.SetWindow(options.Size.X, options.Size.Y, options.Density);
    if (options.Shot != null)
    {
        File.WriteAllBytes(options.File, Photo.Take(application, options.Shot));
        return 0;
    }

    using var window = new GameWindow(application, "Wadi");
    Shots.All[options.Gallery ? "gallery" : "home"](application);
    window.Run();
    return 0;
}
catch (Exception fault) when (fault is FormatException or NotSupportedException)
{
    Console.Error.WriteLine(fault.Message);
    if (fault is FormatException) Console.Error.WriteLine(Options.Usage);
    return 1;
}
