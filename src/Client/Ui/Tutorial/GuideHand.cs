using System.Numerics;
using Wadi.Engine;

namespace Wadi.Client.Ui;

/// <summary>The hand that shows what to do. The tip of its finger is where it stands.</summary>
public sealed class GuideHand : Widget
{
    private const float HandSize = 116;

    /// <summary>How far it draws a card towards the field.</summary>
    private const float SlideWay = 250;

    private static readonly StateSet Motions = new()
    {
        new State("TutorialHand", 1.1f)
        {
            Loops = true,
            Tracks = { Track.X("Hand", (0, 8), (0.4f, -2), (0.55f, -2), (1.1f, 8)), Track.Y("Hand", (0, -10), (0.4f, 2), (0.55f, 2), (1.1f, -10)) },
        },
        new State("TutorialHandSlide", 1.9f)
        {
            Loops = true,
            Tracks =
            {
                Track.Y("Hand", (0, -10), (0.25f, 2), (0.4f, 2), (1.3f, SlideWay), (1.9f, SlideWay)),
                Track.Alpha("Hand", (0, 0), (0.2f, 1), (1.4f, 1), (1.75f, 0), (1.9f, 0)),
            },
        },
    };

    private readonly StatePlayer _motions = new(Motions);

    public GuideHand()
    {
        Size = default;
        Parts.Add(_motions);
        Children.Add(new Sprite("Hand") { Name = "Hand", At = new(36, -40), Size = new Vector2(HandSize), IsPointer = true });
    }

    /// <summary>Taps on what it stands on.</summary>
    public void Tap() => Play("TutorialHand");

    /// <summary>Draws something up to the field.</summary>
    public void Slide() => Play("TutorialHandSlide");

    private void Play(string motion)
    {
        Object.Active = true;
        Children[0].Alpha = 1;
        _motions.Play(motion);
    }
}
