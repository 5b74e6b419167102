using System.Numerics;
using System.Text;
using Wadi.Client.Base;
using Wadi.Client.Battles;
using Wadi.Engine;
using Wadi.Server.Tests;

namespace Wadi.Client.Tests;

/// <summary>
/// Draws each visual effect of the battles, and compares the places, sizes and colours of its layers with the file EffectPictures.txt. Most
/// effects are visible only for a moment and together with others, so a player would hardly notice that an explosion has lost its smoke.
/// </summary>
public sealed class EffectPictureTests
{
    /// <summary>Seconds after the start of an effect at which it is described.</summary>
    private static readonly double[] DescribedMoments = [0.05, 0.2, 0.5];

    [Fact]
    public async Task EachEffectLooksAsRecorded()
    {
        var text = new StringBuilder();
        foreach (string path in PooledTemplatePaths.GetTemplatePathsLoadedOnDemand())
            if (path.StartsWith(PooledTemplatePaths.EffectFolder, StringComparison.Ordinal)) DescribeEffect(path, text);
        await RecordedText.CheckEqual("Battle", "EffectPictures.txt", text.ToString());
    }

    /// <summary>
    /// Plays one effect and describes each of its layers. Each effect has an application of its own, because the random numbers of its
    /// particles depend on the number of effects that the application has shown before.
    /// </summary>
    private static void DescribeEffect(string path, StringBuilder text)
    {
        using var application = new Application();
        application.ShareAssets();
        // One pixel is one unit of the battlefield.
        application.Screen.SetWindowSize(640, 1024);
        application.Scene.Add(new Camera { HalfVisibleHeight = 512, Layers = Layers.Surroundings });
        FightEffects.RegisterEffectTemplates(application.ObjectTemplates);
        SceneObject effect = application.ObjectTemplates.Load(path)!.CreateObject();
        application.Scene.Root.Children.Add(effect);

        Drawable[] layers = [.. effect.GetAllInDescendants<Drawable>()];
        string[] descriptions = [.. layers.Select(static layer => $"  {GetLayerName(layer)} at depth {layer.Depth}:")];
        double seconds = 0;
        foreach (double moment in DescribedMoments)
        {
            for (; seconds < moment - 0.001; seconds += 0.05) application.RunFrame(0.05);
            for (int i = 0; i < layers.Length; i++) descriptions[i] += $" {DescribePicture(application, layers[i])};";
        }
        text.Append(ObjectTemplateRegistry.GetTemplateName(path)).Append('\n').AppendJoin('\n', descriptions).Append('\n');
    }

    private static string GetLayerName(Drawable layer) => layer is ParticleSystem particles ? particles.Settings.Sprites[0] : layer.GetType().Name;

    /// <summary>Draws only the given layer. Returns the number of its pictures, the covered area, and the average colour.</summary>
    private static string DescribePicture(Application application, Drawable layer)
    {
        // The camera draws only this engine layer.
        layer.Object.Layer = Layer.Surroundings;
        application.SceneDrawer.DrawScene();
        layer.Object.Layer = Layer.Default;
        DrawList list = application.SceneDrawer.List;
        if (list.QuadCount == 0) return "nothing";
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        Vector4 color = default;
        float coveredArea = 0;
        for (int quad = 0; quad < list.QuadCount; quad++)
        {
            ReadOnlySpan<Vertex> corners = list.Vertices.AsSpan(4 * quad, 4);
            Vector2 diagonal = corners[2].Position - corners[0].Position, otherDiagonal = corners[3].Position - corners[1].Position;
            float area = Math.Abs(diagonal.X * otherDiagonal.Y - diagonal.Y * otherDiagonal.X) / 2;
            coveredArea += area;
            foreach (Vertex corner in corners)
            {
                Vector2 position = new(corner.Position.X - 320, 512 - corner.Position.Y);
                (low, high) = (Vector2.Min(low, position), Vector2.Max(high, position));
                color += area / 4 * new Vector4(corner.Color.R, corner.Color.G, corner.Color.B, corner.Color.A);
            }
        }
        color /= Math.Max(coveredArea, 1e-6f);
        return $"{list.QuadCount} from {Round(low.X)} {Round(low.Y)} to {Round(high.X)} {Round(high.Y)}, area {Round(coveredArea)}, "
            + $"color {new Rgba((byte)Round(color.X), (byte)Round(color.Y), (byte)Round(color.Z), (byte)Round(color.W))}";

        static int Round(float value) => BattlefieldDescription.Round(value);
    }
}
