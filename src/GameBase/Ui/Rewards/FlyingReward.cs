using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Lets pictures of a reward fly, one after the other, from where the player has won it to where it is kept.</summary>
public static class FlyingReward
{
    private const float FLIGHT_SECONDS = 1;
    private const float SECONDS_BETWEEN = 0.1f;
    private const int MOST = 20;

    /// <param name="over">The node above which the pictures fly. Both positions are in its coordinates.</param>
    /// <param name="picture">The picture that flies.</param>
    /// <param name="width">The picture's width at the start.</param>
    /// <param name="from">The start position.</param>
    /// <param name="to">The end position.</param>
    /// <param name="amount">How many pictures fly, up to 20.</param>
    /// <param name="arrived">Called for each picture that arrives, with true for the last one.</param>
    public static void Throw(Node over, string picture, float width, Vector2 from, Vector2 to, long amount, Action<bool>? arrived = null)
    {
        over.Run(ThrowAll());

        IEnumerator ThrowAll()
        {
            var count = Math.Min(amount, MOST);
            for (var i = 1; i <= count; i++)
            {
                Fly(over, new Image(picture, width) { Position = from }, to, i == count, arrived);
                yield return new Seconds(SECONDS_BETWEEN);
            }
        }
    }

    private static void Fly(Node over, Image icon, Vector2 to, bool isLast, Action<bool>? arrived)
    {
        over.Add(icon);
        icon.TweenX(to.X, FLIGHT_SECONDS, Ease.InQuad);
        icon.TweenScale(0, 0.4f, Ease.InCirc).Delay(0.6f);
        icon.TweenAlpha(0, 0.5f, Ease.InCirc).Delay(0.5f);
        icon.TweenY(to.Y, FLIGHT_SECONDS, Ease.InBack).OnComplete(() =>
        {
            icon.Destroy();
            arrived?.Invoke(isLast);
        });
    }
}
