using System.Numerics;
using Quillfern.Protocol.GiftTrain;

namespace Quillfern.Game.GiftTrain;

/// <summary>
/// Calculates the places of the wagons. Usually the train rolls on after each wagon that has been unloaded, and the front wagon is larger.
/// If the name of the train's layout contains "static", the train stands still, with all its wagons in sight.
/// </summary>
internal sealed class TrainPlaces(RollingOfferData train)
{
    private const float HEIGHT = -148, WIDTH = 1606, HALF_A_WAGON = 150;
    private const float FRONT = -400, SECOND = -90, BETWEEN = 286, ENGINE = -716;

    public bool StandStill { get; } = train.Layout.Contains("static", StringComparison.OrdinalIgnoreCase);

    public float Scale => StandStill ? Math.Min(0.92f, Room / 320) : 0.92f;
    public float FrontScale => StandStill ? Scale : 1.14f;

    /// <summary>How visible the load of an empty wagon still is, so that the player can see what they have had.</summary>
    public float Memory => StandStill ? 0.4f : 0;

    private float Room => WIDTH / Math.Max(1, train.Offers.Count);

    /// <param name="front">The index of the wagon whose turn it is.</param>
    public Vector2 Of(int wagon, int front) => new(StandStill ? (wagon - (train.Offers.Count - 1) / 2f) * Room : (wagon - front) switch
    {
        0 => FRONT,
        > 0 and var behind => SECOND + (behind - 1) * BETWEEN,
        var ahead => FRONT - (SECOND - FRONT) + (ahead + 1) * BETWEEN,
    }, HEIGHT);

    /// <summary>Returns the indexes of the wagons that are in sight while wagon <paramref name="front"/> is in front.</summary>
    public IEnumerable<int> InSight(int front) =>
        Enumerable.Range(0, train.Offers.Count).Where(wagon => Math.Abs(Of(wagon, front).X) < WIDTH / 2 + HALF_A_WAGON);

    /// <summary>Returns the place of the engine, ahead of all wagons.</summary>
    public static float Engine(int front) => ENGINE - (front == 0 ? 0 : SECOND - FRONT + (front - 1) * BETWEEN);
}
