using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Keeps its label on a text of the tables, in whatever language the player reads.</summary>
public sealed class Says(string key) : Component
{
    private string _key = key;

    public string Key
    {
        get => _key;
        set
        {
            _key = value;
            if (IsActive) Say();
        }
    }

    protected override void OnCreated() => Say();

    protected override void OnEnabled()
    {
        Application.Texts.Changed += Say;
        Say();
    }

    protected override void OnDisabled() => Application.Texts.Changed -= Say;

    private void Say()
    {
        if (Get<Label>() is { } label) label.Text = Application.Texts.Get(_key);
    }
}

public static class SayingLabels
{
    /// <summary>As in <c>new Label { … }.Says("Text_Battle")</c>.</summary>
    public static Label Says(this Label label, string key)
    {
        if (label.Get<Says>() is { } says) says.Key = key;
        else label.Parts.Add(new Says(key));
        return label;
    }

    /// <summary>A popup's title.</summary>
    public static PopupFrame Says(this PopupFrame frame, string key)
    {
        frame.Title.Label.Says(key);
        return frame;
    }

    /// <summary>A button's word.</summary>
    public static TextButton Says(this TextButton button, string key)
    {
        button.Label.Says(key);
        return button;
    }
}
