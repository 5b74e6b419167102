using Wadi.Engine;

namespace Wadi.Client.Base;

/// <summary>Where those who load something say how far they have got; whoever shows a bar listens.</summary>
public sealed class LoadingProgress
{
    public event Action<float>? Grown;

    /// <param name="share">Of all that has to be loaded.</param>
    public void Add(float share) => Grown.Tell(share);
}
