using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Cups;

/// <summary>
/// Two signs at a table with a cup. One says how long the blinds stay the same, the other how many players are left and what they play for.
/// The signs appear beside the dealer when the cup has begun. Tall windows have shorter signs, under the buttons and under the tiles of the
/// other tables.
/// </summary>
internal sealed class CupSigns : Node, IUpdate
{
    private const int WIDE = 0, SHORT = 1;
    /// <summary>
    /// The short sign with the blinds: its least width, the space before and after the text, and the greatest width of the text, which has
    /// to end where the seats begin.
    /// </summary>
    private const float SHORT_SIGN = 250, BEFORE_WORDS = 73, BESIDE_WORDS = 22, WORDS = 260;

    private const float HIGHEST = 152, LOWEST = 180;

    private const float FLIP = 0.165f, SECONDS_OF_WORDS = 6, APPEARS = 0.33f;

    /// <summary>The candle flickers when this many seconds are left.</summary>
    private const int LAST_SECONDS = 15;

    private static readonly string[] m_Colours = ["ink", "fern", "plum"];

    private readonly PokerGame m_Game;
    private readonly Cup m_Cup;
    private readonly Candle[] m_Candles =
    [
        new(1) { Position = new Vector2(-214, -4), Scale = new Vector2(0.54f) },
        new(1) { Position = new Vector2(-90, -4), Scale = new Vector2(0.54f) },
    ];
    private readonly Label[] m_Blinds = [new("", TextLook.Gold, 38), Line(TextLook.Gold, 34, -52, 22, 172)];
    private readonly Label[] m_Next = [Line(TextLook.Plain, 26, -160, -24, 400), Line(TextLook.Plain, 24, -52, -24, WORDS)];
    private readonly Label[] m_Left = [new("", TextLook.Plain, 22) { Y = -36, MaxWidth = 270 }, Line(TextLook.Plain, 24, -56, -24, 184)];
    private readonly Label[] m_First = [new("", TextLook.Gold, 44) { Y = -20, MaxWidth = 240 }, Line(TextLook.Gold, 34, -56, 22, 184)];
    private readonly Frame m_ShortSign = new("ui/frame_panel") { Anchor = Anchors.TopLeft, X = 20 };
    private readonly Image[] m_Pawns;
    private readonly Image m_Glow = new("fx/glow", 170) { Light = true, Tint = "#FFD27AC0", Alpha = 0, Y = 14 };
    private readonly TipBalloon m_Words = new(hangs: true) { MaxWidth = 290 };
    private int m_Seconds = -1, m_Standing;
    private bool m_IsShown, m_IsCovered = !WindowShape.IsTall && PopupManager.Instance.TopInSight is { ShowsPurse: true };

    public CupSigns(PokerGame game, Cup cup)
    {
        (m_Game, m_Cup, Stretch, Alpha) = (game, cup, 0, 0);
        m_Pawns = [.. Enumerable.Range(0, Template.SeatCount).Select(Pawn)];
        Add(new Frame("ui/frame_panel")
        {
            Anchor = Anchors.Top,
            Pivot = Anchors.Centre,
            Size = new Vector2(560, 116),
            Position = new Vector2(-466, -76),
            Content =
            {
                m_Candles[WIDE],
                new Row
                {
                    Pivot = Anchors.Left,
                    Position = new Vector2(-160, 22),
                    Spacing = 14,
                    Content = { new Label(Text.Key("BLINDS"), TextLook.Soft, 24), m_Blinds[WIDE] },
                },
                m_Next[WIDE],
            },
        });
        var left = new Node { X = -160, Content = { m_Left[WIDE] } };
        left.Add(m_Pawns);
        Add(new Frame("ui/frame_panel")
        {
            Anchor = Anchors.Top,
            Pivot = Anchors.Centre,
            Size = new Vector2(600, 116),
            Position = new Vector2(486, -76),
            Content =
            {
                left,
                IsDrawn ? Drawn() : new Node
                {
                    Content =
                    {
                        new Node { X = 204, Content = { m_Glow } },
                        Prize(0, "lobby/feature_sitngo", 60),
                        Prize(1, "cups/trophy_silver", 204),
                    },
                },
            },
        });
        m_ShortSign.Add(new Node { Anchor = Anchors.Left, X = SHORT_SIGN / 2, Content = { m_Candles[SHORT], m_Blinds[SHORT], m_Next[SHORT] } });
        Add(m_ShortSign);
        Add(new Frame("ui/frame_panel")
        {
            Anchor = Anchors.TopRight,
            Size = new Vector2(290, 116),
            X = -20,
            Content = { new Image(IsDrawn ? "lobby/feature_spin" : "lobby/feature_sitngo", 84)
            { Position = new Vector2(-102, 2) }, m_First[SHORT], m_Left[SHORT] },
        });
        Add(m_Words);
        cup.Changed += Write;
        cup.BlindsRaised += Announce;
        Write();
    }

    private TournamentTemplate Template => m_Game.Tournament.Template;

    /// <summary>Whether a wheel sets the prize, which only the winner gets.</summary>
    private bool IsDrawn => m_Game.Tournament.Type == TournamentType.SpinAndPlay;

    public void Update()
    {
        if (m_Cup.RisesAt is not { } end) return;
        var left = Math.Max(0, end - Stage.Current.Time.Real);
        if ((int)left == m_Seconds) return;
        m_Seconds = (int)left;
        foreach (var candle in m_Candles) (candle.Left, candle.Flickers) = ((float)(left / Template.BlindRaiseAfterSeconds), left < LAST_SECONDS);
        WriteNext();
    }

    protected override void OnEnable()
    {
        Hear(HUDEvents.OnPurseCovers, isCovered =>
        {
            // In tall windows, the purse appears above the signs.
            m_IsCovered = isCovered && !WindowShape.IsTall;
            MakeRoom();
        });
        // The dealer's words would cover the table cards that come after the flop.
        Hear(m_Game.Events.OnNewRound, (_, round) =>
        {
            if (round.round > 1) m_Words.Hide();
        });
    }

    /// <summary>Shows the signs when the cup has begun, and hides them while the purse is shown in their place.</summary>
    private void MakeRoom()
    {
        var isFree = m_Cup.IsPlayedFor && !m_IsCovered;
        if (isFree == m_IsShown) return;
        m_IsShown = isFree;
        this.TweenAlpha(isFree ? 1 : 0, APPEARS, Ease.Linear).Replacing();
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        for (var i = 0; i < 4; i++) Children[i].Active = i < 2 != WindowShape.IsTall;
        // In tall windows the signs hang under the buttons, and grow with them.
        var y = -Math.Clamp(new TableLayout(0, Extent).RoomAbove + 8, HIGHEST, LOWEST);
        foreach (var sign in Children.Skip(2).Take(2)) (sign.Y, sign.Scale) = (y, new Vector2(WindowShape.Grown));
        var words = Math.Max(m_Blinds[SHORT].Extent.X, m_Next[SHORT].Extent.X);
        m_ShortSign.Size = new Vector2(Math.Max(SHORT_SIGN, BEFORE_WORDS + words + BESIDE_WORDS), 116);
    }

    private string Blinds => Pair(m_Game.Table.SmallBlind, m_Game.Table.BigBlind);

    /// <summary>Turns the amounts over, replaces the candles and lets the dealer announce the new blinds.</summary>
    private void Announce()
    {
        foreach (var candle in m_Candles) candle.Renew();
        foreach (var blinds in m_Blinds)
            blinds.TweenScale(new Vector2(1, 0), FLIP, Ease.InQuad).Replacing().OnComplete(() =>
            {
                blinds.Text = Blinds;
                blinds.TweenScale(1, FLIP, Ease.OutQuad);
            });
        if (m_Game.View is not { IsInSight: true } view) return;
        // The dealer's words hang between the flop and the bet of the seat beside her, which are larger in tall windows.
        m_Words.Position = ToLocal(view.BesideDealer.ToWorld(new Vector2(64, view.Layout.IsTall ? -182 : -150)));
        view.Dealer.Talk();
        m_Words.Show(
            Text.Key("BLINDS_ARE_NOW", ("SMALLBLIND", Amounts.Written(m_Game.Table.SmallBlind)),
                ("BIGBLIND", Amounts.Written(m_Game.Table.BigBlind))),
            m_Words.Hide,
            displayTime: SECONDS_OF_WORDS);
    }

    private void Write()
    {
        foreach (var blinds in m_Blinds.Where(static blinds => !Tween.Runs(blinds))) blinds.Text = Blinds;
        foreach (var label in m_First) label.Text = m_Cup.FirstPrize > 0 ? Amounts.Written(m_Cup.FirstPrize) : "";
        var left = m_Cup.Left;
        MakeRoom();
        foreach (var label in m_Left)
            label.Text = Text.Key("X_OF_Y_LEFT", ("LEFT", Amounts.Written(left)), ("ALL", Amounts.Written(m_Pawns.Length)));
        foreach (var (i, pawn) in m_Pawns.Index())
            if (i >= left && i < m_Standing && m_Cup.IsPlayedFor) Fall(pawn);
            else if (i < left || i >= m_Standing) (pawn.Grey, pawn.Alpha) = i < left ? (0, 1) : (1, 0.3f);
        m_Standing = left;
        // From now on, everybody who goes out gets a prize.
        if (m_Cup.IsPlayedFor && left > 0 && left <= m_Game.Tournament.Prizes.Count && !Tween.Runs(m_Glow))
            m_Glow.TweenAlpha(1, 0.9f, Ease.InOutSine).Forever(Rounds.Yoyo);
        WriteNext();
    }

    /// <summary>Lets the pawn of a player who is out fall over. It then stands up again, grey and faint.</summary>
    private static void Fall(Image pawn) => pawn.TweenRotation(-86, 0.25f, Ease.OutBounce).OnComplete(() =>
    {
        pawn.Grey = 1;
        pawn.TweenAlpha(0.3f, 0.15f, Ease.Linear);
        pawn.TweenRotation(0, 0.15f, Ease.OutQuad);
    });

    /// <summary>
    /// Shows the next blinds and when they come. The time is left out if the player has joined a running cup and it isn't known, or if the
    /// new blinds only wait for the next hand. At the last level there is nothing to show.
    /// </summary>
    private void WriteNext()
    {
        if (Template.BlindLevels.ElementAtOrDefault(m_Cup.Level + 1) is not { } next)
        {
            foreach (var label in m_Next) label.Text = "";
            return;
        }
        var blinds = ("BLINDS", Pair(next.SmallBlind, next.BigBlind));
        var isKnown = m_Cup.RisesAt is not null && m_Seconds > 0;
        if (m_Cup.RisesAt is null) foreach (var candle in m_Candles) candle.Left = 0.5f;
        var left = Times.PrintTimeSpan(Math.Max(0, m_Seconds));
        var time = ("TIME", m_Seconds < LAST_SECONDS ? Text.Marked($"<color=#FF8A3C>{left}</color>") : left);
        m_Next[WIDE].Text = isKnown ? Text.Key("BLINDS_X_IN", blinds, time) : Text.Key("BLINDS_THEN_X", blinds);
        m_Next[SHORT].Text = isKnown ? Text.Key("RISES_IN_X", time) : Text.Key("BLINDS_THEN_X", blinds);
    }

    private Image Pawn(int place)
    {
        var distance = Template.SeatCount < 7 ? 44 : 30;
        var pawn = new Image("board/pawn_" + (place == 0 ? "ember" : m_Colours[(place - 1) % m_Colours.Length]), 50) { Pivot = Anchors.Bottom };
        pawn.Position = new Vector2((place - (Template.SeatCount - 1) / 2f) * distance, 14 - pawn.PreferredSize.Y / 2);
        return pawn;
    }

    private Node Drawn() => new()
    {
        X = 72,
        Content = { new Label(Text.Key("YOU_PLAY_FOR"), TextLook.Soft, 26)
        { Y = 26, MaxWidth = 240 }, m_First[WIDE], new Image("lobby/feature_spin", 92) { X = 172 } },
    };

    private Node Prize(int place, string cup, float x) => new()
    {
        X = x,
        Active = place < m_Game.Tournament.Prizes.Count,
        Content =
        {
            new Image(cup, 80) { Y = 14 },
            new Label(CupStage.PrizeText(m_Game.Tournament.Prizes.ElementAtOrDefault(place)), TextLook.Gold, 28) { Y = -36, MaxWidth = 140 },
        },
    };

    private static Label Line(TextLook look, float type, float x, float y, float width) =>
        new("", look, type) { Pivot = Anchors.Left, Position = new Vector2(x, y), MaxWidth = width };

    private static string Pair(long small, long big) => $"{Amounts.Written(small)} / {Amounts.Written(big)}";
}
