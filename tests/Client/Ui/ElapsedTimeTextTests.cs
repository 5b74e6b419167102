using Wadi.Client.Base;
using Wadi.Client.Ui;
using Wadi.Engine;

namespace Wadi.Client.Tests;

public sealed class ElapsedTimeTextTests
{
    [Theory]
    [InlineData(true, "3m 5s ago")]
    [InlineData(false, "3m ago")]
    public void ElapsedTimeIsUpdatedWhileVisibleAndWhenShownAgain(bool showsSeconds, string afterThreeMinutes)
    {
        using var application = new Application();
        application.Texts.Load("KEY\tEnglish\nText_Hour\th\nText_Min\tm\nText_Sec\ts\nText_Ago\tago"u8);
        var (label, age) = (new Label(), new ElapsedTimeText());
        label.Parts.Add(age);
        application.Scene.Add(label);
        (age.ShowsSecondsAfterFirstMinute, age.StartTime) = (showsSeconds, ServerClock.Instance.Now);
        Assert.Equal("", label.Text);
        application.RunFor(5.5);
        Assert.Equal("5s ago", label.Text);
        application.RunFor(60);
        Assert.Equal("1m ago", label.Text);
        label.Object.Active = false;
        application.RunFor(120);
        label.Object.Active = true;
        Assert.Equal(afterThreeMinutes, label.Text);
    }
}
