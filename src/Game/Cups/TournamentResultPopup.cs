using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Poker.Hud;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Rings;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Cups;

/// <param name="Held">Keeps the prize out of the purse's counter until it has flown there, although the server has already paid it.</param>
public sealed record TournamentResult(PokerGame Game, TournamentResultBaseData Data, IDisposable? Held = null) : IPopupArguments<TournamentResultPopup>
{
    /// <summary>Reopens the popup in which the player was choosing another table when the cup ended. Null if there was none.</summary>
    public Action? Choice { get; init; }
}

/// <summary>
/// Shows the player on the stage with the result of their cup. Players without a prize get a cup of tea. What a new level has brought is left
/// to the next table or the lobby, so that nothing covers this moment.
/// </summary>
public sealed class TournamentResultPopup : BasePopup<TournamentResult>
{
    private const float STARS_AT = 0.6f, COUNT_AT = 0.5f, COUNT_SECONDS = 0.8f, ABOVE_PANEL = 130;

    /// <summary>
    /// Seconds until the new cup is added to the ring's progress, after the prize has been counted. Then the seconds until the ring is
    /// collected, after the prize has flown to the purse.
    /// </summary>
    private const float FILLS_AT = 1.3f, RING_AFTER = 2;

    private Label? m_Prize;
    private Button? m_Again;
    private ResultScene? m_Result;
    private Image? m_Star;
    private RingProgress? m_RingProgress;

    private TournamentResultBaseData Data => Arguments.Data;

    private bool IsPaid => Data.prize > 0;

    public override bool ShowsPurse => IsPaid;

    /// <summary>Leaves the table, as the button "Leave" does, since nothing more happens at this table.</summary>
    public override bool Dismiss()
    {
        Leave();
        return true;
    }

    protected override Node Build()
    {
        var table = Arguments.Game.Tournament;
        var (won, all) = TournamentAchievementManager.Instance.CountCups(table);
        var hasLastHand = Arguments.Game.Table.LastHand is not null;
        m_RingProgress = Data.place == 0 && TournamentAchievementManager.Instance.GetItemByTournament(table) is not null
            ? new RingProgress(table, isLarge: true, missing: table.Template.ItemPoints) { Position = new Vector2(394, -130) }
            : null;
        var panel = new PopupPanel(Text.Key("PLACE_" + LanguageKeys.GetOrdinalNumberLanguageKey(Data.place + 1)))
        {
            Size = new Vector2(1460, 900),
            Y = -12,
            Content =
            {
                new Image("cups/stage", 1340) { Y = 180 },
                new Node { Size = new Vector2(1324, 398), Y = 180, Clips = true, Content = { (m_Result = new ResultScene(Data)) } },
                new Node { Position = new Vector2(m_RingProgress is null ? 0 : -304, -128), Content = { Gain(), Experience() } },
                new Row
                {
                    // Beside the last hand, the buttons end at the right edge, even if only "Leave" is shown.
                    Pivot = hasLastHand ? Anchors.Right : Anchors.Centre,
                    Position = new Vector2(hasLastHand ? 668 : 0, -326),
                    Spacing = 16,
                    Content =
                    {
                        new Button("ui/btn_naked", Text.Key("LEAVE"), Leave, 44) { Name = "LeaveButton", Size = new Vector2(440, 120) },
                        (m_Again = new Button("ui/btn_orange", Text.Key("PLAY_AGAIN"), PlayAgain, 46)
                        { Name = "PlayAgainButton", Size = new Vector2(440, 120) }),
                    },
                },
            },
        };
        if (m_RingProgress is not null)
        {
            panel.Add(m_RingProgress);
            panel.Add(new Label(won < all ? NextGem(table) : default, TextLook.Faint, 24)
            { Name = "NextGem", Position = new Vector2(394, -232), MaxWidth = 548, Wraps = true, PrefersOneLine = true, LineHeight = 1 });
        }
        OfferAnother();
        if (hasLastHand)
        {
            panel.Add(new RoundButton("ui/btn_round_blue", "icons/hand_ranking", ShowLastHand, 120)
            { Name = "LastHandButton", Position = new Vector2(-608, -326) });
            panel.Add(new Label(Text.Key("PREVIOUS_HAND"), TextLook.Faint, 24) { Pivot = Anchors.Left, Position = new Vector2(-540, -322), MaxWidth = 290 });
        }
        if (Data.place == 0)
        {
            var leaves = Celebration.Rain();
            leaves.Y = ABOVE_PANEL;
            panel.Add(leaves);
        }
        return panel;
    }

    protected override void OnShown() => Hear(TournamentManager.Instance.Changed, OfferAnother);

    /// <summary>Offers another cup only if the table is still open.</summary>
    private void OfferAnother() =>
        m_Again?.Active = Arguments.Game.Tournament is { IsActive: true, State: not TournamentState.Maintenance };

    protected override void OnAppeared()
    {
        if (IsOnScreen) SoundManager.Instance.PlaySound(IsPaid ? SoundNames.TOURNAMENT_WIN : SoundNames.TOURNAMENT_LOSE);
        if (IsOnScreen && Data.experienceGained > 0) this.DelayedAction(FlyStars, STARS_AT);
        if (IsPaid)
            Tween.Count(0, Data.prize, COUNT_SECONDS, chips => m_Prize?.Text = "+" + Amounts.Written(chips))
                .Delay(COUNT_AT).OnComplete(Pay);
        m_RingProgress?.DelayedAction(() =>
        {
            if (m_RingProgress is not null && IsOnScreen) SoundManager.Instance.PlaySound(SoundNames.RING_POINTS_INCREASE);
            m_RingProgress?.Fill();
            m_RingProgress?.DelayedAction(FetchRing, RING_AFTER);
        }, FILLS_AT);
    }

    /// <summary>Collects the ring even if the player closes the popup before their new cup has been added.</summary>
    protected override void OnHidden()
    {
        Arguments.Held?.Dispose();
        // When the player closes the game, the ring is left to the next log-in, which offers it in the lobby.
        if (!IsGameEnding) FetchRing();
    }

    private void Pay()
    {
        // The player has changed tables meanwhile. The prize doesn't fly over the other table.
        if (!IsOnScreen) Arguments.Held?.Dispose();
        else if (m_Prize is { IsDestroyed: false } from) new Reward(RewardType.Chips, "", Data.prize, Arguments.Held) { From = from.WorldPosition }.Fly();
    }

    /// <summary>Collects the ring or ticket that the last cup for it brings. The player sees it immediately, or later in the lobby.</summary>
    private async void FetchRing()
    {
        if (m_RingProgress is null) return;
        m_RingProgress = null;
        var table = Arguments.Game.Tournament;
        var item = TournamentAchievementManager.Instance.GetItemByTournament(table);
        if (!await TournamentAchievementManager.Instance.Fetch(table) || item is null) return;
        if (IsOpen && IsOnScreen) TournamentAchievementManager.Celebrate(item);
        else PopupManager.Instance.EnqueuePopup(() => TournamentAchievementManager.Celebrate(item));
    }

    /// <summary>
    /// Returns a text for a player who needs only one more ring for a finer gem. Empty for all others. The popup that comes with the ring
    /// says this as well.
    /// </summary>
    private static Text NextGem(Tournament table)
    {
        if (TournamentAchievementManager.Instance.GetItemByTournament(table) is not { } ring || ring.HasTag(ItemTags.TICKET)) return default;
        var won = InventoryManager.Instance.GetInventoryAmount(ring);
        return won > 0 && RingManager.Instance.NextGemOf(ring, won) is (var gem, 1)
            ? Text.Key("ONE_RING_TO_GEM", ("GEM", RingEquipPopup.NameOf(gem))) : default;
    }

    private Node Gain()
    {
        if (!IsPaid) return new Label(Text.Key("A_CUP_ALL_THE_SAME"), TextLook.DarkBold, 56) { Y = 20, MaxWidth = 1200 };
        m_Prize = new Label("+" + Amounts.Written(0), TextLook.Hero, 104) { Name = "Prize" };
        return new Row { Spacing = 20, Y = 18, Content = { new Image("icons/chips", 108), m_Prize } };
    }

    /// <summary>Lets stars fly from the line with the experience to the player on the stage. More experience brings more stars.</summary>
    private void FlyStars()
    {
        if (m_Star is not { IsDestroyed: false } star || m_Result is not { } result) return;
        var stars = Data.experienceGained switch { <= 1_000 => 3, <= 3_000 => 4, <= 10_000 => 5, _ => 6 };
        SoundManager.Instance.PlaySound(SoundNames.STARS_MOVE_UP);
        FlyingReward.Throw(this, "icons/star", 76, ToLocal(star.WorldPosition), ToLocal(result.Player.WorldPosition), stars,
            _ => result.Player.AnimateParticleReachedEnd());
    }

    private Row Experience() => new()
    {
        Spacing = 10,
        Y = IsPaid ? -76 : -46,
        Active = Data.experienceGained > 0,
        Content =
        {
            (m_Star = new Image("icons/star", 38)),
            new Label(Text.Key(IsPaid ? "X_EXPERIENCE_WON" : "X_EXPERIENCE_AND_TEA", ("AMOUNT", Amounts.Written(Data.experienceGained))),
                TextLook.Faint, 26) { MaxWidth = 900 },
        },
    };

    private void PlayAgain()
    {
        CupOffers.Show(TournamentAchievementManager.Instance.GetOppositeTournament(Arguments.Game.Tournament), Arguments.Game);
        Hide();
    }

    private void Leave()
    {
        Hide();
        Arguments.Game.RequestLeave();
        if (Arguments.Choice is not { } choice) return;
        if (GamesController.Instance.Games.Any(game => game != Arguments.Game)) choice();
        else PopupManager.Instance.EnqueuePopup(choice);
    }

    private void ShowLastHand()
    {
        if (LastHandResult.Of(Arguments.Game.Table) is { } hand) Show(hand);
    }
}
