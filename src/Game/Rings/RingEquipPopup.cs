using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Profiles;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Rings;

namespace Quillfern.Game.Rings;

public sealed record RingToWear(ItemData Ring) : IPopupArguments<RingEquipPopup>
{
    /// <summary>Whether the player has just won the ring.</summary>
    public bool IsNew { get; init; }
}

/// <summary>
/// A ring from near: how often the player has won it, and which gems it can have. If the player has it, they can put it on.
/// </summary>
public sealed class RingEquipPopup : BasePopup<RingToWear>
{
    private const float RING = 340;

    /// <summary>Seconds in which a ring flies to the player's hand.</summary>
    public const float FLIGHT_SECONDS = 0.6f;

    /// <summary>
    /// Where the ring flies when the player puts it on. If the profile is open behind this popup, it shows the player's ring there.
    /// </summary>
    private static readonly Vector2 m_Hand = new(-572, 135);

    /// <summary>Seconds for which a ring that has been won again shows the old number.</summary>
    private const float COUNTS_AFTER = 0.5f;

    private Node m_Ring = new();
    private Label m_Won = new("", TextLook.Gold, 46);
    private Routine? m_Counting;

    protected override Node Build()
    {
        var ring = Arguments.Ring;
        var won = InventoryManager.Instance.GetInventoryAmount(ring);
        var shown = IsWonAgain ? won - 1 : won;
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
                        (m_Won = new Label(RingTray.WonText(shown), TextLook.Gold, 46)
                        { Name = "WonText", Pivot = Anchors.Left, Position = new Vector2(32, 62), MaxWidth = 370 }),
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
                new Row
                {
                    Spacing = 16,
                    Y = -318,
                    Content =
                    {
                        new Button(isWorn ? "ui/btn_grey" : "ui/btn_orange", Text.Key(isWorn ? "EQUIPPED" : "EQUIP"), PutOn, 44)
                        { Name = "PutOnButton", Size = new Vector2(420, 112), Interactable = !isWorn, Active = won > 0 },
                        new Button("ui/btn_naked", Text.Key("SEE_ALL_RINGS"), ShowAll, 44)
                        { Name = "AllRingsButton", Size = new Vector2(420, 112), Active = isWorn && Arguments.IsNew },
                    },
                },
                new RoundButton("ui/btn_round_blue", "icons/help", () => TipManager.Instance.ShowTip(TipOf(ring), force: true), 112)
                { Name = "HelpButton", Position = new Vector2(-458, 403) },
                (m_Ring = new RingView(ring, Math.Max(1, shown), RING) { Position = new Vector2(-180, 162) }),
            },
        };
    }

    private static TipId TipOf(ItemData ring) =>
        TournamentAchievementManager.Instance.GetTournamentsByRing(ring).Any(static table => table.Type == TournamentType.SpinAndPlay)
            ? TipId.SpinAndPlayRing : TipId.SitNGoRing;

    private bool IsWonAgain => Arguments.IsNew && InventoryManager.Instance.GetInventoryAmount(Arguments.Ring) > 1;

    protected override void OnAppeared()
    {
        if (!Arguments.IsNew) return;
        FireworkManager.Instance.Celebrate(4, isHigh: false);
        if (IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.WIN_RING);
        if (IsWonAgain) m_Counting = this.DelayedAction(CountUp, COUNTS_AFTER);
    }

    /// <summary>Replaces the old number of wins by the new one. The ring may get a finer gem by this.</summary>
    private void CountUp()
    {
        var (old, won) = (m_Ring, InventoryManager.Instance.GetInventoryAmount(Arguments.Ring));
        m_Ring = new RingView(Arguments.Ring, won, RING) { Position = old.Position };
        old.Parent!.Add(m_Ring);
        old.Destroy();
        m_Won.Text = RingTray.WonText(won);
        foreach (var part in (Node[])[m_Ring, m_Won])
            part.TweenScale(1.2f, 0.1f, Ease.OutQuad).OnComplete(() => part.TweenScale(1, 0.15f, Ease.OutQuad));
        if (IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.RING_COUNT_UP);
    }

    /// <summary>Puts the ring on, lets it fly to <see cref="m_Hand"/>, and closes the popup.</summary>
    private void PutOn()
    {
        // The new number comes with a new picture of the ring, which would end the flight of this one.
        m_Counting?.Stop();
        RingManager.Instance.Wear(Arguments.Ring.ItemId);
        m_Ring.TweenScale(0.3f, FLIGHT_SECONDS, Ease.InCirc);
        m_Ring.TweenPosition(m_Hand, FLIGHT_SECONDS, Ease.InBack).OnComplete(Hide);
    }

    /// <summary>Lets the player choose among all their rings.</summary>
    private void ShowAll()
    {
        Hide();
        PopupManager.Instance.Show(new OwnProfile(Text.Key("RINGS")));
    }

    /// <summary>Shows how many cups the player has already won for another ring like this. Empty while the ring can't be won.</summary>
    private static Node WayToNext(ItemData ring)
    {
        if (TournamentAchievementManager.Instance.GetTournamentsByRing(ring).FirstOrDefault(TournamentManager.IsOpenNow) is not { } table) return new Node();
        var (cups, all) = TournamentAchievementManager.Instance.CountCups(table);
        var bar = new ProgressBar(290, 32) { X = 27 };
        bar.SetProgress(cups, all);
        return new Node { Name = "CupsToNext", Position = new Vector2(204, -130), Content = { new Image("icons/trophy", 58) { X = -146 }, bar } };
    }

    private static Text NextGem(ItemData ring, long won)
    {
        if (won == 0) return Text.Key("CUPS_EARN_RING");
        if (RingManager.Instance.NextGemOf(ring, won) is not var (gem, wins)) return Text.Key("NO_FINER_GEM");
        return Text.Key(wins == 1 ? "ONE_WIN_TO_GEM" : "X_WINS_TO_GEM", ("WINS", wins.ToString(CultureInfo.InvariantCulture)), ("GEM", NameOf(gem)));
    }

    /// <summary>Returns the gem with its article, such as "a diamond", in the player's language.</summary>
    public static Text NameOf(RingTier gem) => Text.Key("GEM_" + gem.ToString().ToUpperInvariant());

    /// <summary>
    /// Lists the gems that the ring can have. Those that the player has had already are faint and have a tick. After a win, only the
    /// present gem and the next one stand out, with an arrow between them.
    /// </summary>
    private Row Steps(ItemData ring, long won)
    {
        // Without the button, the steps have more room.
        var row = new Row { Spacing = 8, Y = won > 0 ? -154 : -216 };
        RingTier? now = won > 0 ? RingManager.Instance.TierOf(ring, won) : null;
        foreach (var (tier, from) in RingManager.Instance.StepsOf(ring))
            row.Add(new Frame(tier == now ? "ui/frame_lit" : "ui/frame_sheet")
            {
                Size = new Vector2(152, 150),
                Alpha = tier < now || Arguments.IsNew && tier > now + 1 ? 0.55f : 1,
                Content =
                {
                    new Image(tier == RingTier.Default ? ring.Drawing : RingView.PictureOf(tier), 82) { Y = 18 },
                    new Label(from == 1 ? Text.Key("ONE_WIN")
                        : Text.Key("X_WINS", ("WINS", from.ToString(CultureInfo.InvariantCulture))), tier == now ? TextLook.DarkBold : TextLook.Faint, 23)
                    { Y = -50, MaxWidth = 136 },
                    Arguments.IsNew ? new Image("icons/arrow_right", 52) { X = -80, Tint = "#F2A93B", Active = tier == now + 1 }
                        : new Image("icons/check", 52) { Position = new Vector2(56, 56), Active = tier < now },
                },
            });
        return row;
    }
}
