using System.Numerics;
using Quillfern.Engine;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.GiftTrain;

/// <summary>Lets gifts fly to where they are kept: money to its counter, and items to the menu, which contains the inventory.</summary>
internal static class GoodsFlight
{
    private const float WIDTH = 112, FROM_CORNER = 80;

    /// <param name="over">
    /// The node above which the gift flies. If it has been destroyed in the meantime, money flies from the place where rewards usually start.
    /// </param>
    /// <param name="from">The start of the flight, in the coordinates of that node.</param>
    public static void Throw(Node over, Reward reward, Vector2 from)
    {
        if (over.IsDestroyed || !reward.Type.IsThing)
        {
            (reward with { From = over.IsDestroyed ? reward.From : over.ToWorld(from) }).Fly();
            return;
        }
        // The counter rises at once, since an item doesn't arrive if the train is closed during its flight.
        reward.Held?.Dispose();
        FlyingReward.Throw(
            over, reward.Type.Picture, WIDTH, from, over.ToLocal(Stage.Current.Screen.Canvas / 2 - new Vector2(FROM_CORNER)), reward.Amount);
    }
}
