using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>
/// The part of the popup under the hill: the league's chest, or a button to play if there is none, and whether the player's rank is safe.
/// </summary>
internal sealed class LeagueFooter : Node
{
    private static readonly Vector2 m_Left = Anchors.Left;

    private readonly Node m_Sheet = new();
    private readonly Image m_Mark = new("icons/clock", 56) { X = -140 };
    private readonly Label m_Week = new("", TextLook.Faint, 22) { Align = m_Left, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f, MaxWidth = 250 };
    private readonly Label m_Time = new("", TextLook.DarkBold, 30) { MaxWidth = 250 };
    private readonly Action m_Close;

    public LeagueFooter(Action close)
    {
        m_Close = close;
        var hasMore = !LeagueManager.Instance.Unranked || LeaguePerks.Instance.AreKnown;
        Add(m_Sheet);
        m_Sheet.X = hasMore ? -200 : 0;
        ShowSheet();
        if (!hasMore) return;
        var well = new Frame("ui/frame_well") { Size = new Vector2(384, 196), X = 488, Content = { LeagueManager.Instance.Unranked ? Promise() : Week() } };
        Add(well);
        if (!LeaguePerks.Instance.AreKnown) return;
        well.Children[0].Y = 40;
        well.Add(new Button("ui/btn_blue_small", Text.Key("PERKS"), static () => PopupManager.Instance.Show<LeaguePerksPopup>(), 32)
        {
            Name = "PerksButton",
            Size = new Vector2(336, 68),
            Y = -52,
        });
    }

    private static bool IsInLobby => Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE;

    private static bool IsLowest => LeagueManager.Instance.IsLowest;

    private static bool IsSafe => IsLowest || LeagueManager.Instance.Data is var data && data.UserLeague.points >= (data.Current?.checkpointPoints ?? 0);

    protected override void OnEnable()
    {
        Hear(LeagueEvents.OnLeagueTimerUpdated, ShowTime);
        HearAny(LeagueEvents.OnLeagueUpdated, RefreshWeek);
        Hear(LeagueEvents.OnLeagueChallengeProgressUpdated, ShowSheet);
        RefreshWeek();
    }

    /// <summary>Shows the chest, or a button to play. When a player gets a rank, the first chest comes a moment later.</summary>
    private void ShowSheet()
    {
        var hasChest = LeagueChallenge.Instance.LeagueChallengeAvailable;
        if (m_Sheet.Children is [var shown] && shown is LeagueChallengeSheet == hasChest) return;
        m_Sheet.Clear();
        m_Sheet.Add(hasChest ? new LeagueChallengeSheet(PlayButton) : EveryHandCounts());
    }

    private Frame EveryHandCounts() => new("ui/frame_sheet")
    {
        Size = new Vector2(960, 196),
        Content =
        {
            new Image("characters/host_head", 176) { X = -378 },
            new Label(Text.Key("EVERY_HAND_COUNTS"), TextLook.DarkBold, 32) { Pivot = m_Left, Position = new Vector2(-270, 36), MaxWidth = 440 },
            new Label(Text.Key("EVERY_HAND_COUNTS_INFO"), TextLook.Faint, 24)
            { Pivot = m_Left, Position = new Vector2(-270, -18), MaxWidth = 440, Wraps = true, PrefersOneLine = true, LineHeight = 1.1f },
            PlayButton(),
        },
    };

    private static Label Promise() => new(Text.Key("WHAT_A_RANK_BRINGS"), TextLook.DarkBold, 28) { MaxWidth = 340 };

    private Node Week() => new() { m_Mark, new Column { Pivot = m_Left, X = -98, Align = 0, Content = { m_Week, m_Time } } };

    /// <summary>
    /// Shows whether the player's rank is safe. This changes while the popup is open if a hand brings the player over the checkpoint.
    /// </summary>
    private void RefreshWeek()
    {
        m_Mark.Show(IsSafe ? "icons/check" : "icons/clock");
        m_Week.Active = !IsLowest;
        ShowTime(LeagueManager.Instance.LeagueTimeLeft);
        var checkpoint = LeagueManager.Instance.CurrentLeague?.checkpointPoints ?? 0;
        m_Week.Text = !IsSafe ? Text.Key("FALLS_BACK_IN", ("AMOUNT", Amounts.Written(checkpoint - LeagueManager.Instance.Data.UserLeague.points)))
            : checkpoint > 0 ? Text.Key("SAFE_FOR_X_POINTS", ("AMOUNT", Amounts.Written(checkpoint)))
            : Text.Key("SAFE_FOR");
    }

    private void ShowTime(long seconds) => m_Time.Text = IsLowest ? Text.Key("SAFE") : Times.ShortFormatTimeForTimersWithSecondsWithoutDays(seconds);

    /// <summary>Creates the button that leads to the cash tables. It's hidden if there are none.</summary>
    private Button PlayButton() => new("ui/btn_orange", Text.Key("PLAY_NOW_HUB"), Play, 40)
    {
        Name = "LeaguePlayButton",
        Active = !IsInLobby || TournamentManager.Instance.GetTournamentsByType(TournamentType.CashGame).Any(static table => table.IsActive),
        Size = new Vector2(252, 108),
        X = 322,
    };

    private void Play()
    {
        m_Close();
        if (IsInLobby) PopupManager.Instance.Show(new CashGameChoice());
    }
}
