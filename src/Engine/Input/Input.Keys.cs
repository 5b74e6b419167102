namespace Wadi.Engine;

/// <summary>A component that takes what is typed while it has the focus.</summary>
public interface ITyped
{
    void OnFocus(bool hasFocus);
    void OnText(string text);

    /// <summary>What an input method is still putting together; empty when it gives up.</summary>
    void OnComposition(string text);

    /// <summary>Returns whether the key meant something here; otherwise others hear of it.</summary>
    bool OnKey(KeyEvent key);
}

public sealed partial class Input
{
    private readonly List<Func<bool>> _back = [];
    private bool _goesBack;

    /// <summary>Who gets what is typed. A touch elsewhere takes the focus away; one that is switched off gives it back.</summary>
    public ITyped? Focus
    {
        get;
        set
        {
            if (field == value) return;
            ITyped? before = field;
            field = value;
            if (before != null) Call(before, 0, static (part, _) => part.OnFocus(false), nameof(ITyped.OnFocus));
            if (value != null) Call(value, 0, static (part, _) => part.OnFocus(true), nameof(ITyped.OnFocus));
        }
    }

    /// <summary>Keys that nobody with the focus wanted.</summary>
    public event Action<KeyEvent>? KeyChanged;

    /// <summary>The player has let go of the key for going back. The latest listener is asked first; the first that returns true ends it.</summary>
    public event Func<bool> WentBack
    {
        add => _back.Add(value);
        remove => _back.Remove(value);
    }

    private void Type(string text, bool isComposed)
    {
        if (Focus is not { } focus) return;
        if (isComposed) Call(focus, text, static (part, text) => part.OnComposition(text), nameof(ITyped.OnComposition));
        else Call(focus, text, static (part, text) => part.OnText(text), nameof(ITyped.OnText));
    }

    private void Handle(KeyEvent key)
    {
        bool isTaken = false;
        if (Focus is { } focus) Call(focus, key, (part, key) => isTaken = part.OnKey(key), nameof(ITyped.OnKey));
        if (isTaken) return;
        KeyChanged.Tell(key);
        if (key.Key != Key.Back) return;
        // Only a key that went down here, and for nobody else.
        if (!key.IsDown && _goesBack) GoBack();
        _goesBack = key.IsDown;
    }

    private void GoBack()
    {
        for (int i = _back.Count - 1; i >= 0; i--)
        {
            bool isDone = false;
            if (i < _back.Count) Call(_back[i], 0, (listener, _) => isDone = listener(), nameof(WentBack));
            if (isDone) return;
        }
    }
}
