using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Rings;

namespace Quillfern.Game.Rings;

/// <summary>
/// A ring with its gem. Rings with a diamond or a better gem glow, those with a ruby or an emerald have rays, and those with an emerald
/// sparkle.
/// </summary>
public sealed class RingView : Node
{
    private const string LIGHT = "#FFD98A";
    private const int SPARKS = 5;

    /// <param name="won">How many of these rings the player has. Without any, the ring is grey.</param>
    /// <param name="showsCount">Whether the gem shows the number of wins.</param>
    public RingView(ItemData ring, long won, float size, bool showsCount = true)
    {
        Size = new Vector2(size);
        var tier = RingManager.Instance.TierOf(ring, won);
        if (tier >= RingTier.Ruby) Add(new TurningRays(size * 1.4f, secondsAround: 36) { Alpha = 0.5f });
        if (tier >= RingTier.Diamond) Add(Glow(size));
        Add(new Image(ring.Drawing, size) { Grey = won > 0 ? 0 : 1, Alpha = won > 0 ? 1 : 0.35f });
        if (tier == RingTier.Emerald) Add(Sparks(size));
        if (tier > RingTier.Default && won > 0) Add(showsCount ? Gem(tier, won, size * 0.33f, size * 0.4f) : Gem(tier, 0, size * 0.42f, size * 0.3f));
    }

    public static string PictureOf(RingTier tier) => $"rings/gem_{tier}".ToLowerInvariant();

    /// <summary>Creates the gem at the ring's upper right.</summary>
    private static Node Gem(RingTier tier, long won, float size, float aside)
    {
        var gem = new Node { Position = new Vector2(aside), Content = { new Image(PictureOf(tier), size) } };
        if (won > 0)
            gem.Add(new Label(won.ToString(CultureInfo.InvariantCulture), TextLook.Light, size * 0.39f)
            {
                Name = "Won",
                Y = size * 0.06f,
                MaxWidth = size * 0.8f,
            });
        return gem;
    }

    private static Image Glow(float size)
    {
        var glow = new Image("fx/glow", size * 1.4f) { Light = true, Tint = LIGHT, Alpha = 0.2f };
        glow.TweenAlpha(0.6f, 1, Ease.InOutSine).Forever(Rounds.Yoyo);
        return glow;
    }

    /// <summary>Creates sparks that shine one after the other, in random places.</summary>
    private static Node Sparks(float size)
    {
        var sparks = new Node();
        for (var i = 0; i < SPARKS; i++)
        {
            var spark = new Image("fx/spark", size * 0.2f)
            {
                Light = true,
                Scale = Vector2.Zero,
                Position = new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * size * 0.8f,
            };
            sparks.Add(spark);
            spark.TweenScale(1, 0.25f, Ease.InOutCubic).Delay(i * 0.5f).OnComplete(() => Twinkle(spark));
        }
        return sparks;

        static void Twinkle(Image spark)
        {
            spark.TweenScale(0, 0.25f, Ease.InOutCubic)
                .OnComplete(() => spark.TweenScale(1, 0.25f, Ease.InOutCubic).Delay(SPARKS * 0.5f - 0.5f).OnComplete(() => Twinkle(spark)));
        }
    }
}
