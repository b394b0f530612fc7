using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>
/// Shows the local player's progress in their league after a hand. A thin bar at the seat changes and disappears. When it is full, the
/// player reaches the next rank. A press on their league shield opens the leagues.
/// </summary>
public sealed class PokerUserLeagueView : Node
{
    /// <summary>
    /// Seconds until the bar appears. The experience is shown first, in the same place. After a new level, that takes longer.
    /// </summary>
    private const float AFTER_EXPERIENCE = 3.4f;

    private const float FADE = 0.15f, GROWTH = 0.75f, FLASH = 0.25f, STAYS = 0.75f, PULSE = 1.3f;

    /// <summary>Seconds by which a paler filling runs ahead of the bar.</summary>
    private const float AHEAD = 0.65f;

    private readonly PokerUserView m_Seat;
    private readonly TableView m_Table;
    private readonly ImageLeagueView m_Shield;
    private readonly ProgressBar m_Bar = new(188, 20) { FillPicture = "ui/progress_fill_ink", ShowsText = false };
    private readonly Shade m_Flash = new("#FFFFFF") { Size = new Vector2(180, 12), Alpha = 0 };
    private readonly Label m_Words = new("", TextLook.Light, 22) { Name = "LeagueGain" };
    private readonly CheckpointFlag m_Flag = new(188, 0.6f) { Y = 3 };
    private readonly Node m_Place;
    private readonly Queue<LeagueUpdateData> m_Waiting = [];
    private readonly Busy m_Showing = new();

    /// <param name="shield">The player's league shield at the seat.</param>
    public PokerUserLeagueView(PokerUserView seat, TableView table, ImageLeagueView shield)
    {
        (m_Seat, m_Table, m_Shield) = (seat, table, shield);
        Add(m_Place = new Node { Y = -138, Alpha = 0, Content = { m_Bar, m_Flash, m_Flag, m_Words } });
        // This node lies over the face, so that a press on the shield opens the leagues and not the profile.
        Add(new PressArea(Open) { Name = "OwnLeague", Size = shield.Size, Position = shield.Position, ComesLast = true, IsOpen = PokerPlayerView.MayOpen });
    }

    protected override void OnEnable() => Hear(LeagueEvents.OnLeagueUpdated, Follow);

    protected override bool Arranges => true;

    /// <summary>Writes the words beside the bar or, in tall windows, onto it, since the round buttons are too close there.</summary>
    protected override void Arrange() =>
        (m_Words.Pivot, m_Words.X) = WindowShape.IsTall ? (Anchors.Centre, 0) : (Anchors.Right, -106);

    private static void Open()
    {
        if (LeagueManager.Instance.LeaguesAvailable) PopupManager.Instance.Show<LeaguePopup>();
        else HUDEvents.OnFacePressed.Raise(UserManager.Instance.Information.UserID, "");
    }

    private void Follow(LeagueUpdateData update)
    {
        if (update.GameId == m_Table.Game.GameId) Show(update);
        else if (update.HasMoved)
        {
            m_Shield.TurnTo(update.Now);
            // No hand has changed the rank, but the end of the player's week, for example. Only the table on the screen announces that.
            if (update.GameId.Length == 0 && GamesController.Instance.Active == m_Table.Game) Announce(update);
        }
    }

    private void Announce(LeagueUpdateData update) =>
        m_Seat.ShowWhenFree(() => m_Table.Game.Popups.Show(new LeagueChangedOverlay(update)));

    private void Show(LeagueUpdateData update)
    {
        // A player who folds before betting anything gains nothing.
        if (update is { HasMoved: false, AddedPoints: 0, AddedHandsPlayed: 0 }) return;
        m_Waiting.Enqueue(update);
        if (!m_Showing.IsOn) ShowAll();
    }

    private async void ShowAll() => await m_Showing.During(async () =>
    {
        while (m_Waiting.TryDequeue(out var update))
        {
            if (!await Wait(AFTER_EXPERIENCE) || !await Waits.WaitUntil(() => !m_Seat.Experience.IsShowing, DestroyToken)) return;
            if (!await ShowGain(update)) return;
            if (update.HasMoved && !await Move(update)) return;
            if (!await Wait(STAYS)) return;
            m_Place.TweenAlpha(0, FADE, Ease.Linear);
        }
    });

    /// <summary>Fills the bar. Returns false if the table is closed meanwhile.</summary>
    private async Task<bool> ShowGain(LeagueUpdateData update)
    {
        var hasStones = update is { AddedHandsPlayed: 0, AddedPoints: > 0 };
        // The words "Chip leader", for example, also wait for the end of the experience, and have a sound of their own.
        if (hasStones && !await Wait(m_Seat.Status.ReserveWords(SeatGain.ARRIVAL))) return false;
        var (from, to) = (update.From, update.Promoted ? update.From.Needed : update.Demoted ? update.From.Done : update.To.Done);
        // If the player's week has ended with the loss of their rank during the hand, the hand already counts towards the next one.
        var (hand, hands) = update.BecameUnranked ? update.To : (to, from.Needed);
        m_Words.Text = update.AddedHandsPlayed > 0
            ? Text.Key("HAND_X_OF_Y", ("HAND", Amounts.Written(hand)), ("HANDS", Amounts.Written(hands)))
            : update.AddedPoints > 0 ? Text.Marked($"+{Amounts.Written(update.AddedPoints)} <size=150%><sprite=\"lp_icon\" index=0></size>")
            : "";
        m_Bar.SetProgress(from.Done, from.Needed);
        m_Flag.Show(from.Done);
        // After a change of rank, the flag already marks the checkpoint of the new rank, which doesn't fit the old bar.
        m_Flag.Active &= !update.HasMoved;
        m_Place.TweenAlpha(1, FADE, Ease.Linear);
        if (hasStones)
        {
            PlaySound(SoundNames.STARS_MOVE_UP);
            SeatGain.Fly(this, StonesFor(update.AddedPoints), MakeStone, m_Shield.Position, Catch);
            if (!await Wait(SeatGain.ARRIVAL)) return false;
        }
        return await Grow(from.Done, to, from.Needed);
    }

    private async Task<bool> Move(LeagueUpdateData update)
    {
        m_Flash.TweenAlpha(1, FLASH, Ease.InQuad);
        if (!await Wait(FLASH)) return false;
        PlaySound(update.Promoted ? SoundNames.LEAGUE_PROMOTED : SoundNames.LEAGUE_DEMOTED);
        m_Shield.TurnTo(update.Now);
        Announce(update);
        if (!update.BecameUnranked) m_Words.Text = "";
        m_Flash.TweenAlpha(0, FLASH, Ease.OutQuad);
        m_Bar.SetProgress(0, update.To.Needed);
        m_Flag.Show(0);
        return await Grow(0, update.To.Done, update.To.Needed);
    }

    private async Task<bool> Grow(long from, long to, long needed)
    {
        Tween.Between(0f, 1f, GROWTH, part => m_Bar.Ahead = (from + (to - from) * part) / Math.Max(1, needed), Ease.InOutCirc).Of(this);
        if (!await Wait(AHEAD)) return false;
        Tween.Between(0f, 1f, GROWTH, part => m_Bar.SetProgress(from + (long)((to - from) * part), needed), Ease.InOutCirc).Of(this);
        if (!await Wait(GROWTH)) return false;
        if (m_Flag.Pass(to)) PlaySound(SoundNames.LEAGUE_CHECKPOINT);
        return true;
    }

    /// <summary>Makes a picture for some league points. It glows while a booster multiplies them.</summary>
    private static Image MakeStone() => new("icons/league_points", 40)
    {
        Content = { new Image("fx/glow", 110) { Light = true, Tint = "#FF9846", Active = BoostersManager.Instance.LeaguePointsMultiplier > 1 } },
    };

    /// <summary>
    /// Lets the shield pulse when points have reached it. If it is just turning over because of another table, it finishes that instead, since
    /// it would otherwise keep the old league.
    /// </summary>
    private void Catch()
    {
        PlaySound(SoundNames.STARS_FLY);
        if (m_Shield.Scale.X < 1) return;
        m_Shield.Scale = new Vector2(PULSE);
        m_Shield.TweenScale(1, 0.2f, Ease.OutQuad).Replacing();
    }

    private void PlaySound(string name) => m_Table.PlaySound(name, oneShot: true);
    private static int StonesFor(long points) => points switch { <= 50 => 2, <= 200 => 3, <= 1_000 => 4, _ => 5 };

    private Task<bool> Wait(float seconds) => Waits.WaitForSeconds(seconds, DestroyToken);
}
