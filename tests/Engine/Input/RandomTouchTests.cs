using System.Numerics;

namespace Wadi.Engine.Tests;

/// <summary>
/// In this test, three fingers touch random objects, while the callbacks of these objects change the scene at random.
/// Each press, drag and hover that has begun must also end.
/// </summary>
public sealed class RandomTouchTests : IDisposable
{
    private static readonly Vector2 OutsidePosition = new(-600, 0);

    private readonly Application _application = new();
    private readonly List<RandomTouchTarget> _targets = [];
    private readonly List<string> _changeLog = [], _loggedErrors = [];
    private Random _random = new(0);
    private int _changeDepth;

    public RandomTouchTests()
    {
        _application.Logged += (_, line) => _loggedErrors.Add(line);
        _application.Scene.Add(new Camera { HalfVisibleHeight = 512 });
    }

    public void Dispose() => _application.Dispose();

    [Fact]
    public void EachPressDragAndHoverEndsExactlyOnce()
    {
        for (int seed = 0; seed < 500; seed++)
        {
            _random = new(seed);
            _targets.Clear();
            _changeLog.Clear();
            Widget root = _application.Scene.Add(CreateWidgetTree(levels: 3));
            var isDown = new bool[3];
            for (int i = 0; i < 40; i++)
            {
                int finger = _random.Next(3);
                TouchPhase phase = isDown[finger] ? (TouchPhase)_random.Next(1, 4) : TouchPhase.Began;
                isDown[finger] = phase is TouchPhase.Began or TouchPhase.Moved;
                SendTouch(finger, phase, new(_random.Next(-150, 150), _random.Next(-150, 150)));
                if (_random.Next(5) == 0) SendTouch(0, TouchPhase.Hovered, new(_random.Next(-150, 150), _random.Next(-150, 150)));
            }
            // With this depth, the callbacks make no changes while the test ends all touches.
            _changeDepth = 9;
            for (int finger = 0; finger < 3; finger++) SendTouch(finger, TouchPhase.Cancelled, OutsidePosition);
            SendTouch(0, TouchPhase.Hovered, OutsidePosition);
            _changeDepth = 0;
            string changes = $"seed {seed}: {string.Join(' ', _changeLog)}";
            Assert.True(_loggedErrors.Count == 0, $"{_loggedErrors.FirstOrDefault()}, {changes}");
            Assert.All(_targets, target => Assert.True((target.PressCount, target.DragCount, target.HoverCount) == default,
                $"{target.PressCount} presses, {target.DragCount} drags and {target.HoverCount} hovers have not ended, {changes}"));
            root.Object.Destroy();
        }
    }

    private void SendTouch(int finger, TouchPhase phase, Vector2 position)
    {
        _application.Resume();
        _application.Input.QueueEvent(new TouchEvent(finger, phase, position + new Vector2(320, 512)));
        _application.RunFrame(0.01);
    }

    private Widget CreateWidgetTree(int levels)
    {
        var target = new RandomTouchTarget(ChangeSceneSometimes);
        _targets.Add(target);
        var widget = new Widget
        {
            At = new(_random.Next(-100, 100), _random.Next(-100, 100)), Size = new(150, 150), Parts = { target, new TouchBox() },
        };
        for (int i = _random.Next(3); i > 0 && levels > 0; i--) widget.Children.Add(CreateWidgetTree(levels - 1));
        return widget;
    }

    private void ChangeSceneSometimes(RandomTouchTarget target, string callbackName)
    {
        if (_changeDepth > 2 || _random.Next(10) > 0) return;
        int change = _random.Next(5), changedIndex = _random.Next(_targets.Count);
        SceneObject changed = _targets[changedIndex].Object;
        _changeLog.Add($"({_targets.IndexOf(target)} {callbackName}: {change} {changedIndex}");
        _changeDepth++;
        if (change == 0) changed.Destroy();
        else if (change == 1 && !changed.IsDestroyed) changed.Active = !changed.Active;
        else if (change == 2) changed.At += new Vector2(40, 10);
        else if (change == 3) _application.Pause();
        else foreach (Touch touch in _application.Input.Touches.ToArray()) touch.StartDrag();
        _changeDepth--;
        _changeLog.Add(")");
    }

    private sealed class RandomTouchTarget(Action<RandomTouchTarget, string> onCallback) : Component, ITouchHandler, IDraggable
    {
        /// <summary>Number of presses, drags and hovers that have begun and not ended yet. At the end of the test, all must be 0.</summary>
        public int PressCount, DragCount, HoverCount;

        public void OnPress(bool isPressed) => Count(ref PressCount, isPressed, "press");
        public void OnDragStart() => Count(ref DragCount, true, "drag");
        public void OnDragEnd() => Count(ref DragCount, false, "drag");
        public void OnHover(bool isOver) => Count(ref HoverCount, isOver, "hover");
        public void OnClick() => onCallback(this, "click");
        public void OnTouchStarted(Touch touch) => onCallback(this, "touched");
        public bool OnDragStart(Touch touch)
        {
            onCallback(this, "drag offered");
            return touch.FingerNumber == 1;
        }

        public void OnDrag(Touch touch, Vector2 delta) => onCallback(this, "dragged");
        public void OnDragEnd(Touch touch) => onCallback(this, "drag ended");

        private void Count(ref int count, bool begins, string action)
        {
            count += begins ? 1 : -1;
            onCallback(this, $"{action} {(begins ? "begins" : "ends")}");
        }
    }
}
