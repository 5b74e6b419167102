using System.Numerics;
using ShapeType = Wadi.Rules.BaseShape.ShapeType;

namespace Wadi.Rules.Tests;

public sealed class PhysicsBodyTests
{
    private const ObjectTeam Player = ObjectTeam.PlayerTeam, Opponent = ObjectTeam.OpponentTeam;
    private readonly TestArena _arena = new();

    [Theory]
    [InlineData(false, -1, 0)]
    [InlineData(true, 1, 0)]
    public void NearestEdgeFromTheMiddleOfABoxDependsOnTheTeam(bool isPlayer, float x, float y)
    {
        var box = new AAB2(Vector2.Zero, new(2, 2));
        Assert.Equal(0, Distance.Point2AAB2(Vector2.Zero, box, out Vector2 closest, AAB2Side.None, isPlayer));
        Assert.Equal(new(x, y), closest);
        Assert.Equal(0.5f, Distance.Point2AAB2(new(-1.5f, 0), box, out closest, AAB2Side.Right, isPlayer));
        Assert.Equal(new(-1, 0), closest);
        Assert.Equal(5, Distance.Point2AAB2(new(4, -5), box));
    }

    [Fact]
    public void PointOnTheEdgeOfACircleTouchesIt()
    {
        var circle = new Circle2(new(1, 0), 2, 2);
        Assert.Equal(0, Distance.Point2Circle2(new(3, 0), circle, out Vector2 closest));
        Assert.Equal(new(3, 0), closest);
        Assert.Equal(3, Distance.Point2Circle2(new(6, 0), circle, out closest));
        Assert.Equal(new(3, 0), closest);
    }

    [Theory]
    [InlineData(0, -1, 90)]
    [InlineData(0, 1, 270)]
    [InlineData(1, 0, 0)]
    [InlineData(-1, 0, 180)]
    public void AnglesAreCountedClockwise(float x, float y, float degrees) =>
        Assert.Equal(degrees, Vector2ex.GetSide(new(1, 0), new(x, y)));

    [Theory]
    [InlineData(0, 10, RoundedAAB2Part.Top, 0.2f, 0, 1)]
    [InlineData(0, -10, RoundedAAB2Part.Bottom, 0.2f, 0, -1)]
    [InlineData(-47, 0, RoundedAAB2Part.TopLeft, 1.6f, -1, 0)]
    [InlineData(38.4f, 9, RoundedAAB2Part.TopRight, 1.2f, 0, 1)]
    [InlineData(0, 6, RoundedAAB2Part.Middle, 4.2f, 0, 1)]
    public void CircleLeavesARoundedBoxByTheShortestWay(float x, float y, RoundedAAB2Part part, float depth, float normalX, float normalY)
    {
        var river = new RoundedAAB2(new(Vector2.Zero, new(91.2f, 14.4f)));
        var circle = new Circle2(new(x, y), 3, 3);
        Assert.True(river.TestCircle2RoundedAAB2(circle));
        Assert.Equal(part, river.GetPartCircleCollidingWith(circle));
        Manifold touch = river.GetDirection2Circle(part, circle, true);
        Assert.Equal(depth, touch.penetration, 1e-5f);
        Assert.True((touch.normal - new Vector2(normalX, normalY)).Length() < 1e-5f);
    }

    [Fact]
    public void RoundedCornerOfABoxIsNotTouched()
    {
        var river = new RoundedAAB2(new(Vector2.Zero, new(91.2f, 14.4f)));
        var circle = new Circle2(new(-46, 8), 1.5f, 1.5f);
        Assert.True(river.TestCircle2RoundedAAB2(circle));
        Assert.False(river.TestCircle2CornerCircle(river.GetPartCircleCollidingWith(circle), circle));
    }

    [Fact]
    public void BodyWalksWithALimitedSpeedAndStopsAtOnce()
    {
        Walker walker = _arena.Add(1, Player, new(0, -100), speed: 20, change: static w => w.isStandingStill = true);
        walker.moveDirection = new(0, 1);
        _arena.Step();
        Assert.Equal(new(0, 20), walker.velocity);
        Assert.Equal(new(0, -99.5f), walker.currentPosition);
        Assert.Equal(walker.currentPosition, walker.circle.center);
        walker.objectSpeedModifier = 0.5f;
        _arena.Step();
        Assert.Equal(new(0, 10), walker.velocity);
        walker.moveDirection = Vector2.Zero;
        _arena.Step();
        Assert.Equal(Vector2.Zero, walker.velocity);
    }

    [Fact]
    public void ImpulseSlowsAWalkingBody()
    {
        Walker walker = _arena.Add(1, Player, new(0, -100), speed: 20, change: static w => w.isStandingStill = true);
        walker.moveDirection = new(0, 1);
        walker.velocity = new(0, 15);
        walker.impulseVelocity = new(5, 0);
        walker.AddForceToMove();
        Assert.Equal(new(0, 15 - 5 + 10), walker.velocity);
    }

    [Fact]
    public void PushFadesAndTheBodyContinuesToWalk()
    {
        Walker pushable = _arena.Add(1, Player, new(0, -100), change: static w => w.isStandingStill = true);
        Walker unpushable = _arena.Add(2, Player, new(50, -100), change: static w => w.isStandingStill = true);
        unpushable.canPushBack = false;
        pushable.AddExplosionForce(new(0, 1), 100);
        unpushable.AddExplosionForce(new(0, 1), 100);
        Assert.Equal(ObjectState.Pushing, pushable.objectState);
        float y = -100;
        foreach (float distance in new[] { 1.5f, 1.5f, 1.5f, 1.5f, 1.305f })
        {
            _arena.Step();
            Assert.Equal(distance, pushable.currentPosition.Y - y, 1e-4f);
            y = pushable.currentPosition.Y;
        }
        _arena.Step(30);
        Assert.Equal(ObjectState.Run, pushable.objectState);
        Assert.Equal(new(50, -100), unpushable.currentPosition);
        unpushable.AddPushForce(new(0, 1), 100);
        _arena.Step();
        Assert.Equal(new(50, -98.5f), unpushable.currentPosition);
    }

    [Fact]
    public void MinerPushesABodyOnceAndLetsItWalkOn()
    {
        Walker walker = _arena.Add(1, Player, Vector2.Zero);
        walker.moveDirection = new(1, 0);
        walker.AddPushForce(new(0, 1), 10, 7);
        walker.AddPushForce(new(0, 1), 10, 7);
        Assert.Equal((new(0, 10), new Vector2(1, 0)), (walker.pushForce, walker.moveDirection));
    }

    [Fact]
    public void PooledBodyIsReset()
    {
        Walker walker = _arena.Add(1, Player, new(0, -100));
        _arena.Add(2, Opponent, new(4, -100));
        _arena.Step(3);
        walker.AddPushForce(new(1, 0), 50);
        walker.RemoveFromPhysics();
        walker.Init(new(0, -50), ShapeType.Circle, 20, 5, 5, Vector2.Zero);
        Assert.Equal(Vector2.Zero, walker.velocity + walker.impulseVelocity + walker.steering + walker.moveDirection + walker.pushForce);
        Assert.False(walker.IsColliding() || walker.IsCollidingWithEnemy() || walker.aheadObject != null);
    }

    [Fact]
    public void SecondsAreConvertedToSteps()
    {
        Walker walker = _arena.Add(1, Player, Vector2.Zero);
        _arena.battle.frameNumber = 100;
        Assert.Equal((4, 104), (walker.ConvertTimeToFrame(0.1f, false), walker.ConvertTimeToFrame(0.1f, true)));
    }
}
