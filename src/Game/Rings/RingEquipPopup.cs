using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Rings;

namespace Quillfern.Game.Rings;

public sealed record RingToWear(ItemData Ring) : IPopupArguments<RingEquipPopup>;

/// <summary>One of the player's rings from near: how often they have won it, which gems it can have, and a button to put it on.</summary>
public sealed class RingEquipPopup : BasePopup<RingToWear>
{
    private const float RING = 340;
    private const float FLIGHT_SECONDS = 0.6f;

    /// <summary>
    /// Where the ring flies when the player puts it on. If the profile is open behind this popup, it shows the player's ring there.
    /// </summary>
    private static readonly Vector2 m_Hand = new(-572, 135);

    private Node m_Ring = new();

    protected override Node Build()
    {
        var ring = Arguments.Ring;
        var won = InventoryManager.Instance.GetInventoryAmount(ring);
        var isWorn = RingManager.Instance.Worn == ring.ItemId;
        return new PopupPanel(Text.Key(ring.LanguageKeyName), Hide)
        {
            Size = new Vector2(960, 850),
            Y = -14,
            Content =
            {
                new Frame("ui/frame_felt")
                {
                    Size = new Vector2(864, 380),
                    Y = 166,
                    Clips = true,
                    Content =
                    {
                        new Image("fx/rays", 780) { Light = true, Alpha = 0.35f, X = -180 },
                        new Image("fx/glow", 560) { Light = true, Tint = "#FFE9A088", X = -180 },
                        new Label(RingTray.WonText(won), TextLook.Gold, 46) { Pivot = Anchors.Left, Position = new Vector2(32, 62), MaxWidth = 370 },
                        WayToNext(ring),
                        new Label(NextGem(ring, won), TextLook.Light, 27)
                        {
                            Pivot = Anchors.Left,
                            Position = new Vector2(32, -24),
                            Size = new Vector2(360, 110),
                            Wraps = true,
                            LineHeight = 1.35f,
                        },
                    },
                },
                Steps(ring, won),
                new Button(isWorn ? "ui/btn_grey" : "ui/btn_orange", Text.Key(isWorn ? "ON_YOUR_HAND" : "PUT_IT_ON"), PutOn, 44)
                { Name = "PutOnButton", Size = new Vector2(420, 112), Y = -318, Interactable = !isWorn },
                (m_Ring = new RingView(ring, won, RING) { Position = new Vector2(-180, 162) }),
            },
        };
    }

    /// <summary>Puts the ring on, lets it fly to <see cref="m_Hand"/>, and closes the popup.</summary>
    private void PutOn()
    {
        RingManager.Instance.Wear(Arguments.Ring);
        m_Ring.TweenScale(0.3f, FLIGHT_SECONDS, Ease.InCirc);
        m_Ring.TweenPosition(m_Hand, FLIGHT_SECONDS, Ease.InBack).OnComplete(Hide);
    }

    /// <summary>Shows how many cups the player has already won for another ring like this.</summary>
    private static Node WayToNext(ItemData ring)
    {
        if (TournamentAchievementManager.Instance.GetTournamentsByRing(ring).FirstOrDefault() is not { } table) return new Node();
        var (cups, all) = TournamentAchievementManager.Instance.CountCups(table);
        var bar = new ProgressBar(290, 32) { X = 27 };
        bar.SetProgress(cups, all);
        return new Node { Name = "CupsToNext", Position = new Vector2(204, -130), Content = { new Image("icons/trophy", 58) { X = -146 }, bar } };
    }

    private static Text NextGem(ItemData ring, long won)
    {
        if (RingManager.Instance.NextGemOf(ring, won) is not var (gem, wins)) return Text.Key("NO_FINER_GEM");
        return Text.Key(wins == 1 ? "ONE_WIN_TO_GEM" : "X_WINS_TO_GEM", ("WINS", wins.ToString(CultureInfo.InvariantCulture)), ("GEM", NameOf(gem)));
    }

    /// <summary>Returns the gem with its article, such as "a diamond", in the player's language.</summary>
    public static Text NameOf(RingTier gem) => Text.Key("GEM_" + gem.ToString().ToUpperInvariant());

    private static Row Steps(ItemData ring, long won)
    {
        var row = new Row { Spacing = 8, Y = -154 };
        var now = RingManager.Instance.TierOf(ring, won);
        foreach (var (tier, from) in RingManager.Instance.StepsOf(ring))
            row.Add(new Frame(tier == now ? "ui/frame_lit" : "ui/frame_sheet")
            {
                Size = new Vector2(152, 150),
                Alpha = tier > now + 1 ? 0.55f : 1,
                Content =
                {
                    new Image(tier == RingTier.Default ? ring.Drawing : RingView.PictureOf(tier), 82) { Y = 18 },
                    new Label(from == 1 ? Text.Key("ONE_WIN")
                        : Text.Key("X_WINS", ("WINS", from.ToString(CultureInfo.InvariantCulture))), tier == now ? TextLook.DarkBold : TextLook.Faint, 23)
                    { Y = -50, MaxWidth = 136 },
                    tier < now ? new Image("icons/check", 52) { Position = new Vector2(56, 56) } : new Node(),
                },
            });
        return row;
    }
}
