using Wadi.Engine;

namespace Wadi.Client.Account;

/// <summary>Keeps what its object shows in step with a part of the account: at once when it comes on, then at each change.</summary>
public sealed class Follows(AccountPart part, Action show) : Component
{
    protected override void OnEnabled()
    {
        AccountManager.Instance.Changed += Follow;
        show();
    }

    protected override void OnDisabled() => AccountManager.Instance.Changed -= Follow;

    private void Follow(AccountPart changed)
    {
        if (changed == part) show();
    }
}
