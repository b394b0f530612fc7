using System.Numerics;
using Quillfern.Engine;
using Quillfern.Game.Ui;

namespace Quillfern.Game.GiftTrain;

/// <summary>Lets what was given fly to where it is kept: money to its counter, things to the menu, in which the cupboard stands.</summary>
internal static class GoodsFlight
{
    private const float WIDTH = 112, FROM_CORNER = 80;

    /// <param name="over">Over which it flies. When that has gone meanwhile, the counters simply follow.</param>
    /// <param name="from">In the space of that.</param>
    public static void Throw(Node over, Reward reward, Vector2 from)
    {
        if (over.IsDestroyed || !reward.Type.IsThing) (reward with { From = over.IsDestroyed ? reward.From : over.ToWorld(from) }).Fly();
        else FlyingReward.Throw(
            over, reward.Type.Picture, WIDTH, from, over.ToLocal(Stage.Current.Screen.Canvas / 2 - new Vector2(FROM_CORNER)), reward.Amount);
    }
}
