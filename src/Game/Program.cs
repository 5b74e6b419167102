using Wadi.Client;
using Wadi.Desktop;
using Wadi.Engine;
using Wadi.Game;

try
{
    Options options = Options.Read(args);
    using var application = new Application(options.Shot == null ? DataFolder.ForUser("Wadi") : null);
    application.Texts.Load("KEY\tEnglish\tArabic"u8);
    application.Texts.Language = options.Language;
    application.Screen.SetWindow(options.Size.X, options.Size.Y, options.Density);
    if (options.Shot != null) return TakeShot(application, options);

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

static int TakeShot(Application application, Options options)
{
    if (!Shots.All.TryGetValue(options.Shot!, out Action<Application>? open))
    {
        Console.WriteLine(string.Join('\n', Shots.All.Keys));
        return options.Shot == "" ? 0 : throw new FormatException($"There is no screen '{options.Shot}'.");
    }
    using var window = new GameWindow(application, "Wadi", isHidden: true);
    open(application);
    // A second of life, so that all is loaded and has come to rest; always the same steps, so always the same picture.
    for (int frame = 0; frame < 60 || application.Atlases.IsLoading; frame++)
    {
        application.Frame(1 / 60.0);
        if (application.Atlases.IsLoading) Thread.Sleep(5);
    }
    File.WriteAllBytes(options.File, window.TakePicture());
    return 0;
}
