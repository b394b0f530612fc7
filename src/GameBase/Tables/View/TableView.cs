using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Tables;

namespace Quillfern.GameBase.Tables.View;

/// <summary>What all open tables have in common: the garden, the table and its dealer. Each game adds its own cards and chips.</summary>
public abstract class TableView : Node, IUpdate
{
    /// <summary>Half the width of a table together with the tiles of the other tables, which lie beyond the outer seats.</summary>
    private const float HALF_WIDTH = 950;

    /// <summary>How far the light around a table reaches beyond the rail.</summary>
    private const float GLOW = 120;

    private const float ASIDE_SECONDS = 0.33f, SECONDS_OF_TOP_OFF = 3;

    /// <summary>Where amounts begin to rise from a face.</summary>
    private const float UNDER_EYES = -24;

    /// <summary>
    /// Where the words about the purse begin in tall windows, counted from the middle of the local player's seat: to the right of the player's
    /// cards. Notes and the chat's suggestions appear under the seat there, and the buttons for bets at blackjack are just below.
    /// </summary>
    private static readonly Vector2 m_BesideCards = new(352, -150);

    private readonly int m_SeatCount;
    private readonly TableLook m_Look;
    private readonly Node m_Table;
    private readonly Node m_Entrance = new();
    private readonly ClothOverlay? m_Overlay;
    private readonly Image? m_Glow;
    private readonly Image m_Rug = new("table/rug") { Scaling = Scaling.Stretched }, m_Cloth = new(), m_Rail = new("table/rail");

    protected TableView(BaseGame game)
    {
        Stretch = 0;
        Game = game;
        m_SeatCount = game.Tournament.Template.SeatCount;
        m_Look = TableLook.Of(game.Tournament);
        Layout = new TableLayout(m_SeatCount, default);
        var isPoker = game.Tournament.Type != TournamentType.Blackjack;
        if (game.Tournament.Visuals is { } data) m_Overlay = new ClothOverlay(data, isPoker);
        m_Cloth.Tint = m_Look.Dye ?? Colour.White;
        Dealer = new GamesDealerView(m_Look.Dress, sound => PlaySound(sound));
        m_Table = new Node { Size = Screen.Design, Content = { m_Rug, m_Cloth, Dealer.View, m_Rail, Dealer.View.Front, BesideDealer } };
        BesideDealer.Add(new TableMarks(game.Tournament) { Position = new Vector2(-209, -34), Scale = new Vector2(0.78f) });
        if (m_Overlay is not null) m_Table.Insert(2, m_Overlay);
        Backdrop.Dress(m_Look);
        if (isPoker && game.Tournament.Visuals is { } look) Backdrop.Decorate(look);
        if (m_Look.Glow is { } glow)
            m_Table.Insert(1, m_Glow = new Image("table/glow") { Tint = glow, Alpha = 0.75f, Scaling = Scaling.Stretched });
        Add(Backdrop);
        m_Entrance.Add(m_Table);
        Add(m_Entrance);
        Add(Above);
        game.Shown += Update;
        // Another table may have been ticking until now.
        game.Shown += StopTimer;
        Hear(game.Table.Events.OnChipsUpdated, player =>
            Seats.FirstOrDefault(seat => seat.Player == player)?.ShowChips(player.UserChips, game.Table.Queue.InstantAnimation));
        Hear(game.Table.Events.OnTurnOver, () => UserSeat?.EndTurn(game.Table.Queue.InstantAnimation));
        Hear(game.Table.Events.OnToppedOff, TellTopOff);
    }

    /// <summary>Raised when the local player's win is shown, unless the table has to hurry.</summary>
    public event Action? HandWon;

    public BaseGame Game { get; }

    /// <summary>Holds what belongs to this table and lies over it, such as the answers and the raise bar.</summary>
    public Node Above { get; } = new() { Stretch = 0 };

    public TableLayout Layout { get; private set; }
    public TableBackdrop Backdrop { get; } = new();
    public GamesDealerView Dealer { get; }

    /// <summary>Holds what stands on the rail beside the dealer. Positions are relative to her.</summary>
    public Node BesideDealer { get; } = new();

    public abstract IEnumerable<PokerPlayerView> Seats { get; }

    /// <summary>The local player's seat. Null until they sit there.</summary>
    public PokerUserView? UserSeat => Seats.OfType<PokerUserView>().FirstOrDefault();

    /// <summary>Whether the table is on the screen. Other tables lie outside the window, where they play on unseen.</summary>
    public override bool IsInSight => Math.Abs(WorldPosition.Y) < Extent.Y;

    /// <inheritdoc cref="ITableOnScreen.IsShowdown"/>
    public virtual bool IsShowdown => false;

    /// <inheritdoc cref="ITableOnScreen.IsChoosingAmount"/>
    public virtual bool IsChoosingAmount => false;

    protected Picture CardBack => m_Look.CardBack;

    /// <summary>Holds the rays and leaves around winners, behind the seats.</summary>
    public Node Lights { get; } = new();

    /// <summary>Holds what is drawn over the cards, chips and seats, such as amounts that rise.</summary>
    protected Node Effects { get; } = new();

    /// <inheritdoc cref="ITableOnScreen.StepBack"/>
    public virtual bool StepBack() => false;

    public void PlaySound(string name, bool oneShot = false)
    {
        if (IsInSight) SoundManager.Instance.PlaySound(name, oneShot);
    }

    /// <summary>
    /// Hides dealer and garden while the table is out of sight. Also called when the table comes into sight, since this frame's updates may
    /// already be over.
    /// </summary>
    public void Update()
    {
        Dealer.View.Active = IsInSight;
        Backdrop.Active = IsInSight;
    }

    /// <summary>
    /// Moves the table to the right while something is open at the left edge, as far as the window has room. Moves it back afterwards.
    /// </summary>
    public void StepAside(bool isAside) =>
        m_Entrance.TweenX(isAside && !Layout.IsTall ? Math.Max(0, Extent.X / 2 - HALF_WIDTH) : 0, ASIDE_SECONDS, Ease.OutCubic).Replacing();

    /// <summary>Plays the animation of a step, and then ends the step.</summary>
    public async void Play(TableStep step, Func<Task> show)
    {
        try
        {
            if (!IsDestroyed) await show();
        }
        catch (OperationCanceledException)
        {
            // The table has been closed meanwhile, so there is nothing left to show.
        }
        catch (Exception fault)
        {
            Log.Error($"{step} can't be shown.", fault);
        }
        finally
        {
            step.End();
        }
    }

    public void Shine(int place, float seconds, bool withLeavesAndSparks)
    {
        var light = new WinnerLight { Position = SeatAt(place), Scale = new Vector2(Layout.GroupScale) };
        Lights.Add(light);
        if (UserSeat?.Player.SeatIndex == place)
        {
            HandWon.Raise();
            if (Game.Tournament.Visuals?.TableLogoLeftUrl is { } emblem && DownloadManager.CanShow(emblem))
            {
                light.Throw(DownloadManager.DrawingOf(emblem, "fx/leaf"));
                m_Overlay?.Celebrate();
            }
        }
        if (withLeavesAndSparks) light.Celebrate(seconds, Effects);
        else light.Shine(seconds);
    }

    /// <summary>
    /// Lets an amount or a few words rise from a player's face. Further up, the text would cover a neighbour's chips, bets or dealer
    /// button.
    /// </summary>
    public void Float(Text amount, int place, float type = 44)
    {
        var from = new Vector2(0, UNDER_EYES * Layout.GroupScale);
        var text = new RewardTextAnimation(amount, type * Layout.GroupScale) { Position = SeatAt(place) + from, Layer = UiLayers.Hud };
        // At a seat near the window's edge, a long text is moved inwards, so that it stays in the window.
        var most = Math.Max(0, Layout.Canvas.X / Layout.Scale / 2 - text.WidthOfText / 2 - 16);
        text.X = Math.Clamp(text.X, -most, most);
        Effects.Add(text);
        text.Animate(0.4f);
    }

    /// <summary>Puts the game's own parts onto the cloth, the lowest first.</summary>
    protected void Lay(params ReadOnlySpan<Node> things)
    {
        m_Table.Add(things);
    }

    protected virtual Vector2 SeatAt(int place) => Layout[place].Seat;

    /// <summary>Positions everything on the cloth. Called when the window's size has changed.</summary>
    protected abstract void PlaceAll();

    /// <param name="waits">The notice for a local player who joins while the others play.</param>
    protected PokerPlayerView MakeSeat(PokerPlayerData player, Text waits)
    {
        var seat = player.IsClientUser ? new PokerUserView(player, this, waits) : new PokerPlayerView(player);
        Features.Each(feature => feature.AddTo(seat, this));
        (seat as PokerUserView)?.PlaceNotices();
        seat.Ring.RunsOut += PlayTimer;
        return seat;
    }

    protected override void OnStart()
    {
        // After another table, a new one appears without an animation, so that the garden is never seen without a table.
        if (!IsInSight || GamesController.Instance is { Games.Count: > 1 } or { Holder.IsCovered: true }) return;
        // The garden was already there before the table, so only the table fades in.
        foreach (var part in (Node[])[m_Entrance, Above])
        {
            part.Alpha = 0;
            part.TweenAlpha(1, 0.2f, Ease.Linear).Delay(0.05f);
        }
        m_Entrance.Scale = new Vector2(0.85f);
        m_Entrance.TweenScale(1, 0.5f, Ease.OutExpo);
    }

    /// <summary>
    /// Where the words about the purse begin in other windows, counted from the middle of the local player's seat: under the bar that shows
    /// what a hand has brought, and to the right of the points for the player's club.
    /// </summary>
    protected virtual Vector2 PlaceOfTopOff => new(-96, -172);

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        // This method also runs when anything below this node changes, although the window has kept its size.
        if (Layout.Canvas == Extent) return;
        Layout = new TableLayout(m_SeatCount, Extent);
        (m_Table.Position, m_Table.Scale) = (Layout.Place, new Vector2(Layout.Scale));
        Turn(m_Cloth, m_Look.Cloth(Layout.IsTall));
        Turn(m_Rail, TableLook.Rail(Layout.IsTall));
        (m_Cloth.Position, m_Rail.Position, m_Rug.Position, Dealer.View.Position) = (Layout.Cloth, Layout.Cloth, Layout.Rug, Layout.Dealer);
        BesideDealer.Position = Layout.Dealer;
        m_Overlay?.Place(Layout.Cloth, m_Cloth.PreferredSize, Layout.IsTall);
        m_Glow?.Position = Layout.Cloth;
        m_Glow?.Size = m_Rail.PreferredSize + new Vector2(2 * GLOW);
        (m_Rug.Size, Dealer.View.Scale) = (Layout.RugSize, new Vector2(Layout.DealerScale));
        UserSeat?.PlaceNotices();
        PlaceAll();
    }

    /// <summary>Says what has come from the purse. These chips often make the player the chip leader, which is announced there, too.</summary>
    private void TellTopOff(PokerPlayerData player, long chips)
    {
        if (Seats.FirstOrDefault(seat => seat.Player == player) is not { } seat) return;
        var words = Text.Key("X_FROM_YOUR_PURSE", ("AMOUNT", Amounts.Written(chips)));
        seat.DelayedAction(() =>
        {
            // The next hand may begin meanwhile, so these words cover neither the player nor their cards.
            var text = new RewardTextAnimation(words, 24) { Rises = false };
            text.Position = (Layout.IsTall ? m_BesideCards : PlaceOfTopOff) + new Vector2(text.WidthOfText / 2, 0);
            seat.Add(text);
            text.Animate(0.4f, SECONDS_OF_TOP_OFF);
        }, seat.Status.ReserveWords(SECONDS_OF_TOP_OFF));
    }

    private void PlayTimer(bool runsOut)
    {
        if (runsOut) PlaySound(SoundNames.DECISION_TIMER);
        else if (IsInSight) StopTimer();
    }

    private static void StopTimer() => SoundManager.Instance.FadeOutSound(SoundNames.DECISION_TIMER, 0.2f);

    /// <summary>Changes a picture. The old one stays in sight until the new one has been drawn for the first time.</summary>
    private static void Turn(Image part, string name)
    {
        var before = part.Picture;
        part.Show(name);
        if (part.Picture is { } now && now != before && before is not null) now.StandIn = before;
    }
}
