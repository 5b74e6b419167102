using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>Keeps its label, or the hint of its input, on a text of the tables, in whatever language the player reads.</summary>
public sealed class Says(string key) : Component
{
    private string _key = key;

    public string Key
    {
        get => _key;
        set
        {
            _key = value;
            Say();
        }
    }

    protected override void OnCreated() => Say();

    protected override void OnEnabled()
    {
        Application.Texts.Changed += Say;
        Say();
    }

    protected override void OnDisabled() => Application.Texts.Changed -= Say;

    /// <summary>Also while it is off, for what is measured before it shows.</summary>
    private void Say()
    {
        // Another listener may have destroyed it just now, while the news was still on its way.
        if (Object.Scene == null) return;
        string text = Application.Texts.Get(_key);
        if (Get<Label>() is { } label) label.Text = text;
        if (Get<InputField>() is { } field) field.Placeholder = text;
    }
}

public static class SayingLabels
{
    /// <summary>As in <c>new Label { … }.Says("Text_Battle")</c>.</summary>
    public static Label Says(this Label label, string key) => Say(label, key);

    /// <summary>What stands in an empty input.</summary>
    public static TextBox Says(this TextBox box, string key)
    {
        Say(box.Field, key);
        return box;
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

    /// <summary>A tab's word.</summary>
    public static PageTab Says(this PageTab tab, string key)
    {
        Say(tab.Label, key);
        return tab;
    }

    private static T Say<T>(T part, string key) where T : Component
    {
        if (part.Get<Says>() is { } says) says.Key = key;
        else part.Parts.Add(new Says(key));
        return part;
    }
}
