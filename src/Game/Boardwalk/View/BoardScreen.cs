using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Build;
using Quillfern.Game.Boardwalk.Collection;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Prestige;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>
/// The street with everything around it. While something is shown on the street, the buttons slide out of the window and the camera comes
/// closer.
/// </summary>
internal sealed class BoardScreen : Node, IUpdate
{
    private const float NEAR_SECONDS = 0.4f;
    private const float NEAR = 1.12f, NEAR_Y = 24;

    /// <summary>How much of that way the camera has already come while the player is about to roll deluxe dice.</summary>
    private const float NEAR_BY_NIGHT = 0.5f;

    private readonly BoardwalkData m_Board;
    private readonly BoardBackdrop m_Backdrop;
    private readonly BoardView m_Street;
    private readonly Node m_OnStreet = new();
    private readonly Node m_World;
    private readonly BoardPurse m_Purse = new();
    private readonly BoardControls m_Controls;
    private readonly BoardProgress m_Progress;
    private readonly PartySign m_Party = new();
    private readonly HeldTile m_Held;
    private readonly Shade m_Night = new("#0B152600", "#0B1526B0") { Stretch = 0, Alpha = 0 };
    private float m_Near;
    private DeluxeMode? m_Deluxe;

    /// <summary>
    /// The rewards that the current show still has to present. A player who leaves the board before that sees them in the lobby. Of a
    /// roll's rewards, only the gift for the very first roll is included.
    /// </summary>
    private IEnumerable<Reward> m_Unseen = [];

    public BoardScreen(BoardwalkData board, Action close)
    {
        (m_Board, Stretch) = (board, 0);
        m_Backdrop = new BoardBackdrop(board);
        m_Street = new BoardView(board) { Token = BoardwalkManager.Instance.Token };
        m_Street.TokenPlace = board.CurrentIndex;
        m_Street.Jump(board.CurrentIndex);
        m_World = new Node { Size = Screen.Design, Anchor = Anchors.Top, Content = { m_Backdrop, m_Night, m_Street, m_OnStreet } };
        m_Controls = new BoardControls(m_Street, close, EnterDeluxe);
        m_Progress = new BoardProgress(board);
        m_Held = new HeldTile(m_Street, board, m_OnStreet);
        (m_Street.Pressed, m_Street.Moved, m_Street.MarkerPressed) = (m_Held.Turn, m_Held.LayBack, EnterDeluxe);
        m_Street.TokenPressed = static () => PopupManager.Instance.Show(new CollectionToSee());
        ShowMarkers();
        Add(m_World, m_Controls, m_Progress, m_Party, m_Purse);
    }

    /// <summary>Whether a roll, a new house or the change to the next board is being shown.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Whether the view for deluxe dice is open.</summary>
    public bool IsDeluxe => m_Deluxe is not null;

    /// <inheritdoc cref="BoardView.Pictures"/>
    public IEnumerable<string> StreetPictures => m_Street.Pictures;

    /// <summary>Whether something is being shown, or will be as soon as the server answers.</summary>
    private bool IsBusy => IsPlaying || BoardwalkManager.Instance.DoingDiceRoll || BoardwalkManager.Instance.IsUpgradingBoardwalkTile;

    public void Open()
    {
        m_Backdrop.Open();
        m_Street.Open();
        Die.Prepare(Die.FREE);
    }

    /// <summary>Returns from rolling deluxe dice to the usual board. Does nothing if the player isn't rolling such dice.</summary>
    public void LeaveDeluxe()
    {
        if (m_Deluxe is null) return;
        m_Deluxe.Leave();
        m_Deluxe = null;
        ShowMarkers();
        m_Street.FadeTo(0, 0.5f);
        m_Backdrop.FadeTo(0, 0.5f);
        m_Night.TweenAlpha(0, 0.5f, Ease.Linear).Replacing();
        m_Street.DropToken(m_Board.CurrentIndex, SoundNames.WALK_TOKEN);
        SetPlaying(false);
    }

    /// <summary>
    /// Marks where the pieces of deluxe dice wait. Players without dice see the marks, too, if they have reached the level for buying some.
    /// Dice of limited time that the merchant no longer sells have no mark then, since nobody could roll them.
    /// </summary>
    private void ShowMarkers() => m_Street.Markers =
        [.. m_Board.PaidRollPlaces.Where(static place => place.Value >= 0)
            .Select(static place => (Tile: place.Value, Die: ItemManager.Instance.GetItemDataByPaidRollConfigID(place.Key)))
            .Where(static place => place.Die is { ItemId: var die } && BoardwalkPaidRollController.Instance.MayExist(die)
                && (PaidRollIntroduction.IsFarEnough && DeluxeDice.IsShown(die) || DeluxeDice.CanRoll(die)))
            .Select(static place => (place.Tile, Stage.Current.Host.Pictures[place.Die!.Drawing], place.Die!.ItemId))];

    /// <summary>
    /// Opens the view for rolling these deluxe dice, even from the view for another kind. Does nothing while a roll or a new house is being
    /// shown. If the player is still waiting for a house, the view opens only if it doesn't come.
    /// </summary>
    private async void EnterDeluxe(int die)
    {
        if (m_Deluxe?.Die == die || IsPlaying || BoardwalkManager.Instance.DoingDiceRoll) return;
        m_Controls.Interactable = false;
        var loader = new Loader(132) { Alpha = 0 };
        Add(loader);
        // After a quick answer, the spinner has never been visible.
        loader.TweenAlpha(1, 0.2f, Ease.Linear).Delay(0.25f);
        // The windows around the factors are loaded first. Otherwise, the factors would appear before them.
        var windows = Stage.Current.Host.Prepare([.. DeluxeDice.Kinds.Select(static kind => $"board/factor_{kind.Look}")]);
        var config = await BoardwalkPaidRollController.Instance.GetPaidRollConfig(die);
        await windows;
        await BoardwalkManager.Instance.Built;
        if (IsDestroyed) return;
        loader.Destroy();
        m_Controls.Interactable = true;
        if (config is not null && m_Deluxe?.Die != die && !IsBusy) Show(die, config);
    }

    /// <summary>Gets the board ready for a roll with these deluxe dice: the street moves to their piece, and it gets dark.</summary>
    internal void Show(int die, BoardwalkPaidRollConfigData config)
    {
        m_Held.LayBack();
        Die.Prepare(DeluxeDice.LookOf(config));
        var before = m_Deluxe;
        before?.Destroy();
        m_Deluxe = new DeluxeMode(m_Street, m_Board, die, config, m_OnStreet, LeaveDeluxe) { Darkened = Darken };
        Add(m_Deluxe);
        m_Deluxe.Enter(before);
        SetPlaying(false);
    }

    private void Darken(float seconds)
    {
        m_Backdrop.FadeTo(1, seconds);
        m_Night.TweenAlpha(1, seconds, Ease.Linear).Replacing();
    }

    public void Update()
    {
        m_Backdrop.Turn(m_Street.Centre / m_Board.Tiles.Count);
        m_Controls.Refresh();
        m_Deluxe?.Refresh();
        m_Progress.ShowsNext = m_Street.Lifted < 0 && !IsPlaying;
        m_Party.HasRoom = m_Street.IsFree && m_Street.Lifted < 0 && m_Deluxe is null;
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        // In tall windows the whole scene grows, so that it fills the height.
        m_World.Scale = new Vector2(Math.Max(1, Extent.Y / Screen.Design.Y) * float.Lerp(1, NEAR, m_Near));
        m_World.Y = NEAR_Y * m_Near;
        m_Backdrop.Fill();
        m_Purse.Scale = m_Progress.Scale = m_Party.Scale = new Vector2(WindowShape.Grown);
        m_Party.Position = WindowShape.IsTall ? new Vector2(24, -290) : new Vector2(176, -204);
        m_Progress.Position = BoardProgress.Home;
        m_Held.Place();
    }

    protected override void OnEnable()
    {
        Hear(BoardwalkEvents.OnDataProcessed, Refresh);
        Hear(BoardwalkEvents.OnStartDiceRoll, Play);
        Hear(BoardwalkEvents.OnLockBoardStateChanged, Lock);
        Hear(BoardwalkEvents.OnTileUpgraded, Build);
        Hear(BoardwalkEvents.OnPrestigeBoard, Rise);
        Hear(BoardwalkEvents.OnDiceChosen, EnterDeluxe);
        Hear(BoardwalkEvents.OnStreetChosen, GoTo);
        Hear(InventoryEvents.OnInventoryUpdated, CountCards);
        HearAny(UserEvents.OnHalvestraMoneyChanged, CountMoney);
        Hear(Wallet.Instance.Shown, m_Held.Refresh);
        // The board may have been closed and opened again since the player rolled the dice.
        if (BoardwalkManager.Instance.DoingDiceRoll) SetPlaying(true);
    }

    protected override void OnDisable()
    {
        foreach (var reward in m_Unseen)
        {
            reward.Held?.Dispose();
            if (PopupManager.HasInstance) PopupManager.Instance.EnqueuePopup(reward);
        }
        m_Unseen = [];
    }

    private void Refresh()
    {
        // The lifted tile still shows the old amounts.
        m_Held.LayBack();
        m_Street.Token = BoardwalkManager.Instance.Token;
        m_Street.Lay();
        m_Progress.Show();
        m_Party.Show();
    }

    private void Play(BoardwalkThrowDiceResultData thrown)
    {
        var show = new ThrowShow(m_Street, m_Board.Tiles, m_Street.TokenTile, thrown.Rolls, m_OnStreet);
        m_Unseen = show.Unseen;
        Add(show);
        Run(PlayToEnd(show));
    }

    private IEnumerator PlayToEnd(ThrowShow show)
    {
        yield return show.Run(show.Play());
        show.DestroyNow();
        // After all rolls but the very first one, a popup shows how close the player is to a chest.
        if (!show.HasGift && m_Board.HasRollRow) PopupManager.Instance.Show(RollRow.Of(m_Board));
    }

    private void Build(BoardwalkTileData tile, IReadOnlyList<Reward> rewards)
    {
        m_Held.LayBack();
        m_Street.Expecting = tile.Index;
        var show = new BuiltShow(m_Street, tile, m_OnStreet, rewards) { Stretch = 0 };
        m_Unseen = show.Unseen;
        m_Progress.Show();
        Add(show);
        SetPlaying(true);
        Run(BuildToEnd(show, tile.Index));
    }

    private IEnumerator BuildToEnd(BuiltShow show, int tile)
    {
        // While the server was answering, the player could move the street.
        if (m_Street.AimedTile != tile)
        {
            var way = m_Street.GoTo(tile);
            yield return new Until(() => way.IsOver);
        }
        // The piece makes room for a house on its own tile.
        var isOnTile = m_Street.TokenTile == tile;
        if (isOnTile) m_Street.TakeToken();
        yield return show.Run(show.Play());
        show.Destroy();
        SetPlaying(false);
        if (isOnTile) m_Street.DropToken(tile, SoundNames.WALK_TOKEN);
        // In this popup the player can begin the next board.
        if (m_Board.CanPrestige) PopupManager.Instance.Show<PrestigePopup>();
        // On another device, an experienced player may not have seen the tip yet. It would be untrue for their later houses.
        else if (m_Board is not { BoardwalkLevel: 1, UpgradeProgress: 1 } || !TipManager.Instance.ShowTip(TipId.BoardwalkFirstUpgrade))
            m_Controls.RecommendDeluxeDice();
    }

    private void Rise(IReadOnlyList<Reward> rewards)
    {
        m_Held.LayBack();
        // If the dice were requested before the player opened the list of boards, the view for deluxe dice has opened behind that list.
        LeaveDeluxe();
        SetPlaying(true);
        m_Unseen = rewards;
        Run(RiseToEnd());
    }

    private IEnumerator RiseToEnd()
    {
        var show = new RiseShow(m_Street, m_Board, m_OnStreet)
        {
            Stretch = 0,
            Begun = m_Progress.Show,
            Turned = m_Backdrop.Lay,
        };
        Add(show);
        yield return show.Run(show.Play());
        show.Destroy();
        foreach (var reward in m_Unseen) PopupManager.Instance.Show(reward);
        m_Unseen = [];
        SetPlaying(false);
    }

    private void GoTo(BoardwalkTileData street)
    {
        if (!m_Street.IsFree) return;
        // Streets can't be built while the player rolls deluxe dice.
        LeaveDeluxe();
        m_Street.Present(street.Index);
    }

    private void CountCards()
    {
        m_Street.CountCards();
        m_Held.Refresh();
    }

    private void CountMoney() => m_Held.Refresh();

    private void Lock(bool isLocked)
    {
        m_Held.LayBack();
        // A deluxe roll that was requested before the board was opened has moved its piece.
        if (!isLocked && m_Deluxe is null) ShowMarkers();
        SetPlaying(isLocked);
    }

    /// <summary>Locks the street and brings the camera closer while something is shown, or unlocks it and moves the camera back.</summary>
    private void SetPlaying(bool isPlaying)
    {
        IsPlaying = isPlaying;
        m_Street.IsFree = !isPlaying;
        m_Controls.Show(isFree: !isPlaying, m_Deluxe?.Die ?? 0);
        // This panel leads to the next board, which must not begin before the show has ended.
        (m_Progress.Active, m_Progress.Interactable) = (m_Deluxe is null, !isPlaying);
        m_Purse.IsOpen = !isPlaying;
        Tween.To(this, static screen => screen.m_Near, static (screen, near) =>
        {
            screen.m_Near = near;
            screen.Arrange();
        }, isPlaying ? 1 : m_Deluxe is null ? 0 : NEAR_BY_NIGHT, NEAR_SECONDS, Ease.OutQuad).Replacing();
    }
}
