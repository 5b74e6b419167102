using System.Numerics;
using System.Runtime.Intrinsics;
using static System.Runtime.Intrinsics.Vector256;
using EightFloats = System.Runtime.Intrinsics.Vector256<float>;

namespace Wadi.Studio;

/// <summary>
/// Finds the visible surface by ray marching: each ray advances by the distance to the nearest solid until it touches one. Eight rays are
/// calculated in parallel. The picture is divided into small tiles, and each tile tests only the solids that its rays can hit.
/// </summary>
internal sealed class SurfaceRayMarcher
{
    private const int TileSizeInSamples = 16, SimdLaneCount = 8, MaxSteps = 70;

    /// <summary>Number of samples from which a picture is calculated in several threads.</summary>
    private const int MinSamplesForMultithreading = 1 << 20;

    /// <summary>
    /// Fraction of the distance to the nearest solid by which a ray advances. The smooth joints between solids are slightly nearer than the
    /// calculated distance, so a full step could miss them.
    /// </summary>
    public const float RayStepFraction = 0.92f;

    private const float HitDistanceThreshold = 0.0025f, NormalStep = 0.008f;

    /// <summary>Largest distance at which a solid darkens the corners and folds next to it.</summary>
    private const float MaxOcclusionDistance = 0.45f;

    private static readonly EightFloats SimdLaneNumbers = Create(0f, 1, 2, 3, 4, 5, 6, 7);

    private readonly TracedSurface _surface;
    private readonly Solid[] _solids;
    private readonly Camera _camera;
    private readonly Vector3 _directionToLight;
    private readonly float _rayStartDistance;
    private readonly int[] _shadowCasters;

    /// <summary>Buffers for the indices of the solids that are selected for a tile or for eight rays.</summary>
    private readonly int[] _hittableSolids, _paintingSolids, _nearbySolids, _selectedCasters;

    public SurfaceRayMarcher(TracedSurface surface)
    {
        (_surface, _solids, _camera, _directionToLight) = (surface, surface.Solids, surface.Camera, surface.Camera.DirectionToLight);
        _shadowCasters = ShadowCalculator.FindShadowCasters(_solids);
        _hittableSolids = new int[_solids.Length];
        _paintingSolids = new int[_solids.Length];
        _nearbySolids = new int[_solids.Length];
        _selectedCasters = new int[_solids.Length];
        foreach (int i in _shadowCasters)
            _rayStartDistance = MathF.Max(_rayStartDistance, (_solids[i].BoundingSphereCenter - _camera.Target).Length() + _solids[i].BoundingSphereRadius);
        _rayStartDistance += 0.1f;
        surface.RayStartDistance = _rayStartDistance;
    }

    public void Run()
    {
        int rows = (_surface.SampleRows + TileSizeInSamples - 1) / TileSizeInSamples;
        if (_surface.SampleColumns * _surface.SampleRows < MinSamplesForMultithreading)
            for (int row = 0; row < rows; row++) TraceTileRow(row);
        else
            Parallel.For(0, rows, () => new SurfaceRayMarcher(_surface), (row, _, tracer) => tracer.TraceTileRow(row), _ => { });
    }

    private SurfaceRayMarcher TraceTileRow(int tileRow)
    {
        for (int x = 0; x < _surface.SampleColumns; x += TileSizeInSamples) TraceTile(x, tileRow * TileSizeInSamples);
        return this;
    }

    private void TraceTile(int leftSample, int topSample)
    {
        if (!SelectSolidsForTile(leftSample, topSample, out ReadOnlySpan<int> hitSolids, out ReadOnlySpan<int> paintingSolids,
            out ReadOnlySpan<int> nearbySolids)) return;
        for (int y = topSample; y < Math.Min(topSample + TileSizeInSamples, _surface.SampleRows); y++)
            for (int x = leftSample; x < Math.Min(leftSample + TileSizeInSamples, _surface.SampleColumns); x += SimdLaneCount)
                TraceEightRays(x, y, hitSolids, paintingSolids, nearbySolids);
    }

    /// <summary>
    /// Selects the solids that the rays of a tile can hit, the solids that can colour them, and the solids that are near enough to darken
    /// corners. Returns false if the rays cannot hit anything.
    /// </summary>
    private bool SelectSolidsForTile(int leftSample, int topSample, out ReadOnlySpan<int> hittableSolids,
        out ReadOnlySpan<int> paintingSolids, out ReadOnlySpan<int> nearbySolids)
    {
        Vector2 min = _surface.ToCameraPlanePosition(leftSample, topSample + TileSizeInSamples),
            max = _surface.ToCameraPlanePosition(leftSample + TileSizeInSamples, topSample);
        (int hitCount, int paintingCount, int nearbyCount, bool hasVolume) = (0, 0, 0, false);
        for (int i = 0; i < _solids.Length; i++)
        {
            ref readonly Solid solid = ref _solids[i];
            Vector3 middle = solid.BoundingSphereCenter - _camera.Target;
            Vector2 at = new(Vector3.Dot(middle, _camera.Right), Vector3.Dot(middle, _camera.Up));
            float away = Vector2.Distance(at, Vector2.Clamp(at, min, max)), reach = solid.BoundingSphereRadius + solid.BlendWidth * 0.5f + 0.02f;
            if (solid.Operation == SolidOperation.Paint)
            {
                if (away < reach) _paintingSolids[paintingCount++] = i;
                continue;
            }
            if (away < reach)
            {
                _hittableSolids[hitCount++] = i;
                hasVolume |= solid.Operation == SolidOperation.Add;
            }
            if (away < reach + MaxOcclusionDistance) _nearbySolids[nearbyCount++] = i;
        }
        hittableSolids = _hittableSolids.AsSpan(0, hitCount);
        paintingSolids = _paintingSolids.AsSpan(0, paintingCount);
        nearbySolids = _nearbySolids.AsSpan(0, nearbyCount);
        return hasVolume;
    }

    private void TraceEightRays(int x, int y, ReadOnlySpan<int> hittableSolids, ReadOnlySpan<int> paintingSolids, ReadOnlySpan<int> nearbySolids)
    {
        Vector2 plane = _surface.ToCameraPlanePosition(x + 0.5f, y + 0.5f);
        Vector3 first = _camera.Target + plane.X * _camera.Right + plane.Y * _camera.Up + _rayStartDistance * _camera.DirectionToViewer;
        EightPoints start = EightPoints.AtDistances(_camera.Right, SimdLaneNumbers * Create(_surface.SampleWidth)) + first;
        uint hits = AdvanceRays(start, hittableSolids, out EightFloats depth, out EightPoints at);
        if (hits == 0) return;

        EightPoints normal = GetNormals(hittableSolids, at);
        EightFloats openness = GetAmbientLight(nearbySolids, at, normal);
        EightFloats sunlight = GetSunlight(hits, at, normal);
        EightFloats owner = SculptureDistance.FindVisibleSolidIndices(_solids, hittableSolids, paintingSolids, at);
        for (int i = 0; i < SimdLaneCount && x + i < _surface.SampleColumns; i++)
        {
            if ((hits >> i & 1) == 0) continue;
            int index = y * _surface.SampleColumns + x + i;
            _surface.Depths[index] = depth[i];
            _surface.Normals[index] = normal[i];
            _surface.AmbientLight[index] = openness[i];
            _surface.Sunlight[index] = sunlight[i];
            _surface.VisibleSolidIndices[index] = (short)owner[i];
        }
    }

    /// <summary>Moves eight rays forward. Returns a bit mask of the rays that hit the surface.</summary>
    private uint AdvanceRays(EightPoints startPoints, ReadOnlySpan<int> hittableSolids, out EightFloats depths, out EightPoints points)
    {
        EightFloats hit = EightFloats.Zero, live = EightFloats.AllBitsSet;
        (depths, points) = (EightFloats.Zero, startPoints);
        for (int step = 0; step < MaxSteps; step++)
        {
            points = startPoints + EightPoints.AtDistances(-_camera.DirectionToViewer, depths);
            EightFloats distance = SculptureDistance.GetDistances(_solids, hittableSolids, points), touches = LessThan(distance, Create(HitDistanceThreshold));
            hit |= touches & live;
            live = AndNot(live, touches) & LessThan(depths, Create(2 * _rayStartDistance));
            if (live.ExtractMostSignificantBits() == 0) break;
            depths = ConditionalSelect(live, depths + Max(distance * Create(RayStepFraction), Create(0.002f)), depths);
        }
        return hit.ExtractMostSignificantBits();
    }

    private EightPoints GetNormals(ReadOnlySpan<int> hittableSolids, EightPoints points)
    {
        const float e = NormalStep;
        EightFloats a = SculptureDistance.GetDistances(_solids, hittableSolids, points + new Vector3(e, -e, -e));
        EightFloats b = SculptureDistance.GetDistances(_solids, hittableSolids, points + new Vector3(-e, -e, e));
        EightFloats c = SculptureDistance.GetDistances(_solids, hittableSolids, points + new Vector3(-e, e, -e));
        EightFloats d = SculptureDistance.GetDistances(_solids, hittableSolids, points + new Vector3(e, e, e));
        var slope = new EightPoints(a - b - c + d, c + d - a - b, b + d - a - c);
        return slope * (EightFloats.One / Max(slope.Lengths, Create(1e-7f)));
    }

    private EightFloats GetAmbientLight(ReadOnlySpan<int> nearbySolids, EightPoints points, EightPoints normals)
    {
        EightFloats occlusion = EightFloats.Zero;
        float weight = 1.35f;
        for (int i = 1; i <= 4; i++)
        {
            EightFloats away = Create(0.02f + 0.085f * i);
            occlusion += (away - Min(away, SculptureDistance.GetDistances(_solids, nearbySolids, points + normals * away))) * Create(weight);
            weight *= 0.72f;
        }
        return Max(EightFloats.One - occlusion, EightFloats.Zero);
    }

    private EightFloats GetSunlight(uint hitMask, EightPoints points, EightPoints normals)
    {
        // A single sphere around all hit points is enough to exclude solids that cannot shade any of them.
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        for (int i = 0; i < SimdLaneCount; i++)
            if ((hitMask >> i & 1) != 0) (min, max) = (Vector3.Min(min, points[i]), Vector3.Max(max, points[i]));
        ReadOnlySpan<int> casters = ShadowCalculator.SelectShadowCasters(_solids, _shadowCasters, _selectedCasters, (min + max) / 2,
            (max - min).Length() / 2 + 0.03f, _directionToLight, 0.11f);
        return ShadowCalculator.GetLightAmounts(_solids, casters, points + normals * Create(0.02f), _directionToLight, hardness: 9);
    }
}
