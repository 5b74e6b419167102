using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>
/// Binds the interface's three atlases to the sheets of the first bundle. Greys need no sheets of their own.
/// </summary>
public sealed class AtlasManager : MySingleton<AtlasManager>
{
    private Atlas? gameScreenUIReference, cardUIReference, chestUIReference;

    public void Init()
    {
        gameScreenUIReference ??= Application.Atlases.Refer("GameScreenUI");
        cardUIReference ??= Application.Atlases.Refer("Cards");
        chestUIReference ??= Application.Atlases.Refer("Chests");
    }

    public void SetGameScreenUITexture(Atlas? texture) => Point(gameScreenUIReference, texture);
    public void SetCardUITexture(Atlas? texture) => Point(cardUIReference, texture);
    public void SetChestUITexture(Atlas? texture) => Point(chestUIReference, texture);

    // Without a sheet the old one is better than none.
    private static void Point(Atlas? reference, Atlas? texture)
    {
        if (reference != null && texture != null) reference.Target = texture;
    }
}
