namespace Wadi.Client.Base;

/// <summary>What a phone would be asked; this machine answers in its place.</summary>
public static class MyAndroidPlugins
{
    /// <summary>What the graphics chip can do. Sheets come in the form that every desktop card reads.</summary>
    public static string GPUInfo() => "GL_EXT_texture_compression_s3tc";

    /// <summary>Would take notices that the player has seen off a phone's list. A desktop keeps that list itself, and tells no program what is on it.</summary>
    public static void ClearAllNotifications() { }
}

/// <summary>The size of the screen.</summary>
public static class DisplayMetricsAndroid
{
    public static bool IsTablet() => Utils.GetScreenSize() >= 6;
}
