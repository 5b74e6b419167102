using Raylib_cs;
using Wadi.Engine;

namespace Wadi.Desktop;

/// <summary>What the graphics card holds of the engine's textures: uploaded when first drawn, again when changed, freed when disposed.</summary>
internal sealed unsafe class UploadedTextures : IDisposable
{
    private readonly List<Texture> _held = [];

    // Stands in while a texture has no pixels yet.
    private readonly uint _clear;

    public UploadedTextures()
    {
        uint pixel = 0;
        _clear = Rlgl.LoadTexture(&pixel, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }

    /// <summary>Frees what the game has let go.</summary>
    public void BeginFrame()
    {
        for (int i = _held.Count - 1; i >= 0; i--)
        {
            if (!_held[i].IsDisposed) continue;
            Free(_held[i]);
            _held.RemoveAt(i);
        }
    }

    /// <summary>The graphics card's handle of the texture, with its newest pixels.</summary>
    public uint HandleOf(Texture texture)
    {
        if (texture.UploadedVersion != texture.Version && texture.Pixels != null) Upload(texture, texture.Pixels);
        return texture.Handle != 0 ? texture.Handle : _clear;
    }

    public void Dispose()
    {
        foreach (Texture texture in _held) Free(texture);
        _held.Clear();
        Rlgl.UnloadTexture(_clear);
    }

    private void Upload(Texture texture, byte[] pixels)
    {
        if (texture.Handle == 0) _held.Add(texture);
        else Rlgl.UnloadTexture(texture.Handle);
        PixelFormat format = texture.Kind == TextureKind.Colour ? PixelFormat.UncompressedR8G8B8A8 : PixelFormat.UncompressedGrayscale;
        fixed (byte* first = pixels) texture.Handle = Rlgl.LoadTexture(first, texture.Width, texture.Height, format, 1);
        if (texture.Kind == TextureKind.Colour) MakeSmaller(texture, format);
        Smoothen(texture.Handle, texture.Kind == TextureKind.Colour);
        texture.UploadedVersion = texture.Version;
        texture.ForgetPixels();
    }

    /// <summary>Half, a quarter and so on of the size, for pictures that are drawn small.</summary>
    private static void MakeSmaller(Texture texture, PixelFormat format)
    {
        int levels;
        Rlgl.GenTextureMipmaps(texture.Handle, texture.Width, texture.Height, format, &levels);
    }

    private static void Smoothen(uint handle, bool hasSmaller)
    {
        const int minFilter = 0x2801, magFilter = 0x2800, wrapS = 0x2802, wrapT = 0x2803, linear = 0x2601, betweenSizes = 0x2703, clamp = 0x812F;
        Rlgl.TextureParameters(handle, minFilter, hasSmaller ? betweenSizes : linear);
        Rlgl.TextureParameters(handle, magFilter, linear);
        Rlgl.TextureParameters(handle, wrapS, clamp);
        Rlgl.TextureParameters(handle, wrapT, clamp);
    }

    private static void Free(Texture texture)
    {
        Rlgl.UnloadTexture(texture.Handle);
        (texture.Handle, texture.UploadedVersion) = (0, 0);
    }
}
