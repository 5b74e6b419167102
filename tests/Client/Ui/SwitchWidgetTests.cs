using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Tests;

public sealed class SwitchWidgetTests
{
    [Fact]
    public void SwitchMovesInTheOppositeDirectionInArabic()
    {
        using var application = new Application();
        application.Texts.Load("KEY\tEnglish\tArabic"u8);
        application.Atlases.CreateAlias("kit", Atlas.Read("kit", """
            sheet	kit.png	200	100	1
            sprite	ToggleOff	0	0	90	40	0	0	90	40
            sprite	ToggleOn	0	0	90	40	0	0	90	40
            sprite	ToggleKnob	90	0	40	40	0	0	40	40
            """));
        var switchWidget = new Switch();
        application.Scene.Add(new Widget { Parts = { new MirrorsInArabic() }, Children = { switchWidget } });
        float GetKnobPosition()
        {
            application.RunFor(0.4);
            return switchWidget.Children[^1].At.X;
        }
        Assert.Equal(-25, GetKnobPosition());
        switchWidget.Toggle.IsOn = true;
        Assert.Equal(25, GetKnobPosition());
        application.Texts.Language = "Arabic";
        Assert.Equal(-25, GetKnobPosition());
        switchWidget.Toggle.IsOn = false;
        Assert.Equal(25, GetKnobPosition());
    }
}
