using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Tables.View;

/// <summary>Lets pictures burst out of the local player's seat and fly to where they are counted, to show what a hand has brought.</summary>
public static class SeatGain
{
    /// <summary>Seconds until the first picture arrives.</summary>
    public const float ARRIVAL = BURST + SWEEP;

    private const float BURST = 0.6f, SWEEP = 0.7f, BETWEEN = 0.1f;

    private static readonly Vector2[] m_Scatter = [new(-84, 70), new(-30, 112), new(46, 104), new(-128, 18), new(96, 60)];
    private static readonly Vector2 m_Waypoint = new(-210, -20);

    /// <param name="seat">A node at the middle of the seat.</param>
    /// <param name="count">The number of pictures, up to five.</param>
    /// <param name="waypoint">A point that the way bends to. By default, it suits the bars beside the seat.</param>
    public static void Fly(Node seat, int count, Func<Image> make, Vector2 end, Action landed, Vector2? waypoint = null)
    {
        foreach (var (index, aside) in m_Scatter.Take(count).Index())
        {
            var one = make();
            seat.Add(one);
            one.TweenPosition(aside, BURST, Ease.OutCirc);
            var curve = new BezierCurve(aside, waypoint ?? m_Waypoint, end);
            Tween.Between(0f, 1f, SWEEP, part => one.Position = curve.GetPoint(part), Ease.InCubic).Of(one).Delay(BURST + index * BETWEEN)
                .OnComplete(() =>
                {
                    landed();
                    one.Destroy();
                });
        }
    }
}
