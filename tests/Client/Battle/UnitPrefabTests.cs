using Wadi.Client.Battles;
using Wadi.Engine;
using Wadi.Rules;

namespace Wadi.Client.Tests;

public sealed class UnitPrefabTests : IDisposable
{
    private readonly Application _application = new();

    public void Dispose() => _application.Dispose();

    /// <summary>The battle asks for an attack when it begins, and again in the moment in which it hits.</summary>
    [Fact]
    public void ABlowGoesOnWhereItLands()
    {
        var butcher = new UnitPrefab { prefabName = "Butcher" };
        _application.Scene.Add(butcher);
        butcher.SetQuality(DeviceResolutionType.UHD);
        ClipPlayer player = butcher.Drawn.Single(part => !part.isShadow && part.defaultClipName == "Butcher").Player;

        butcher.PlayAnimation(ObjectDirection.Left, UnitAnimationType.Attack, 1);
        Assert.Equal(("Butcher_a_5", 0), (player.Clip!.Name, player.Frame));
        butcher.PlayAnimation(ObjectDirection.Left, UnitAnimationType.Attack, 1);
        Assert.Equal(player.Clip.Marks.Single().Frame, player.Frame);
        Assert.True(player.Frame > 0);

        butcher.PlayAnimation(ObjectDirection.Left, UnitAnimationType.Idle, 1);
        butcher.PlayAnimation(ObjectDirection.Right, UnitAnimationType.Attack, 1);
        Assert.Equal(("Butcher_a_5", 0, true), (player.Clip!.Name, player.Frame, player.Mirrored));
    }
}
