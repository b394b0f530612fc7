using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Scenes;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Deluxe;

/// <summary>
/// The board while the player rolls deluxe dice: it is night, and the dice light the street. A press on the roll button rolls once. If the
/// player holds the button, the dice roll again and again until they are used up or the player stops them.
/// </summary>
internal sealed class DeluxeMode : Node
{
    private const float DARK_SECONDS = 0.5f, LEAVE_SECONDS = 0.33f;
    private const float UNTIL_DICE = 1, UNTIL_STOP = 0.5f, BETWEEN_STOPS = 0.2f;
    private const float AUTO_PACE = 1.5f;
    private const float MUSIC_SECONDS = 1;
    private const float CORNER_AWAY = 185, CORNER_SECONDS = 0.2f;
    private const float ROLLED_SECONDS = 0.33f;

    /// <summary>Seconds until "Roll again" can be pressed by a player who has only watched the last roll.</summary>
    private const double WATCHED_SECONDS = 0.4;

    /// <summary>The number of tiles in sight, beginning with the one where the piece stands.</summary>
    private const int IN_SIGHT = 5;

    /// <summary>
    /// The position of the button that leads back to the piece, measured from the middle of the window's lower edge to that of the button.
    /// The hint that the player can hold the roll button and the numbers of the latest roll have nearly the same place, since only one of the
    /// three is shown at a time.
    /// </summary>
    public static readonly Vector2 BesideDice = new(-430, 28);

    private readonly BoardView m_Street;
    private readonly BoardwalkData m_Board;
    private readonly BoardwalkPaidRollConfigData m_Config;

    /// <summary>The material of which the dice are drawn.</summary>
    private readonly string m_Look;
    private readonly Node m_OnStreet;
    private readonly Action m_Leave;
    private readonly JackpotBoard m_Jackpot;
    private readonly HoldButton m_Roll;
    private readonly Button m_Stop;
    private readonly RoundButton m_Close;

    /// <summary>The buttons in the upper right corner. They leave the window while the dice roll.</summary>
    private readonly Node m_Corner;
    private readonly Label m_Left = new("", TextLook.Gold, 36) { Name = "DiceLeft", MaxWidth = 158 };

    /// <summary>The numbers of the latest roll. They stay beside the button until all rolls of the throw have been shown.</summary>
    private readonly Row m_Eyes = new() { Spacing = 10 };
    private readonly Frame m_Rolled, m_Counter;
    private readonly Node m_Controls;
    private readonly FactorWindows m_Windows;
    private readonly Label m_Hint = new(Text.Key("HOLD_FOR_AUTO_X"), TextLook.Light, 24)
    { Name = "HoldHint", X = BesideDice.X, Size = new Vector2(300, 70), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true };
    private readonly TipBalloon m_Tip = new() { Position = new Vector2(0, 60) };
    private bool m_IsRolling, m_IsAuto, m_HasThrown, m_HadTheme;

    /// <param name="die">The item number of the dice.</param>
    public DeluxeMode(BoardView street, BoardwalkData board, int die, BoardwalkPaidRollConfigData config, Node onStreet, Action leave)
    {
        (m_Street, m_Board, Die, m_Config, m_OnStreet, m_Leave, Stretch) = (street, board, die, config, onStreet, leave, 0);
        m_Look = DeluxeDice.LookOf(config);
        var glow = DeluxeDice.GlowOf(m_Look);
        m_Windows = new FactorWindows(m_Look, board.Tiles.Count, [.. config.TileMultiplierValues.Select(static factor => factor.Multiplier)]);
        m_Jackpot = new JackpotBoard(config);
        m_Roll = new HoldButton("ui/btn_orange", Text.Key("ROLL_NOW"), ThrowOrBuy, ThrowAll, 46)
        { Name = "DeluxeRollButton", Size = new Vector2(430, 116), Ends = 50, Haste = street.AfterRoll };
        m_Stop = new Button("ui/btn_red", Text.Key("STOP"), Stop, 46) { Name = "StopButton", Size = new Vector2(430, 116), Active = false };
        m_Close = new CloseButton(leave, 104) { Name = "LeaveDeluxe", Position = new Vector2(-60, -62) };
        var help = DeluxeDice.Help(94, leansLeft: true);
        help.Position = new Vector2(-168, -62);
        m_Corner = new Node { Anchor = Anchors.TopRight, Content = { m_Close, help } };
        m_Rolled = new Frame($"board/factor_{m_Look}")
        { Name = "LastRoll", Size = new Vector2(210, 92), X = -420, Active = false, Content = { m_Eyes } };
        m_Counter = new Frame($"board/factor_{m_Look}") { Size = new Vector2(210, 92), X = 420, Content = { m_Left } };
        m_Controls = new Node
        {
            Anchor = Anchors.Bottom,
            Content =
            {
                new Image("fx/glow", 820) { Scale = new Vector2(1, 0.4f), Tint = glow, Light = true },
                m_Roll, m_Stop,
                new Image($"dice/{m_Look}", 108) { Position = new Vector2(-214, 22), Rotation = 12 },
                new Image($"dice/{m_Look}", 92) { Position = new Vector2(210, 34), Rotation = -14 },
                m_Counter,
                m_Hint,
                m_Rolled,
                m_Tip,
            },
        };
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Add(new Image("fx/glow", 900)
            {
                Anchor = new Vector2(0.5f + side / 2f, 0.5f),
                Pivot = Anchors.Centre,
                X = 60 * side,
                Scale = new Vector2(0.62f, 1.7f),
                Tint = glow,
                Light = true,
                Alpha = 0.8f,
            });
        Add(m_Jackpot, m_Controls, m_Corner);
    }

    /// <summary>The item number of the dice.</summary>
    public int Die { get; }

    /// <summary>Called when night begins to fall, with the seconds that it takes.</summary>
    public required Action<float> Darkened { private get; init; }

    /// <summary>
    /// Whether the player can't roll now. While they wait for the next board, a roll would be cut off as soon as that board appears.
    /// </summary>
    private bool IsBusy => m_IsRolling || BoardwalkManager.Instance.IsUpgradingBoardwalkTile;

    private long Dice => InventoryManager.Instance.GetInventoryAmount(Die);

    /// <param name="before">
    /// The view for another kind of dice, which this one replaces. Null if the player comes from the usual board.
    /// </param>
    public void Enter(DeluxeMode? before)
    {
        (Alpha, Interactable) = (0, false);
        m_HadTheme = before?.m_HadTheme ?? SoundManager.Instance.IsPlaying(SoundNames.THEME);
        m_Street.Factors = m_Windows;
        var way = m_Street.DropToken(Math.Max(0, m_Board.PaidRollPlaces.GetValueOrDefault(m_Config.ConfigId)), SoundNames.PAID_ROLL_WALK_TOKEN);
        m_Windows.Appear(Math.Max(way, DARK_SECONDS));
        Show();
        Run(Darken(way));
    }

    /// <summary>Lets night fall just before the street reaches the piece's tile. Until it begins to fall, the player can't roll.</summary>
    /// <param name="way">Seconds until the street is there.</param>
    private IEnumerator Darken(float way)
    {
        yield return new Seconds(Math.Max(0, way - DARK_SECONDS));
        Interactable = true;
        this.TweenAlpha(1, DARK_SECONDS, Ease.Linear);
        m_Jackpot.Show(true);
        m_Street.FadeTo(1, DARK_SECONDS);
        Darkened(DARK_SECONDS);
        SoundManager.Instance.FadeOutSound(SoundNames.THEME, MUSIC_SECONDS);
        SoundManager.Instance.FadeInSound(SoundNames.PAID_ROLL_MUSIC_LOOP, MUSIC_SECONDS);
        // Players who have never rolled deluxe dice are shown how to begin.
        if (Dice > 0 && !m_Board.HasPaidRolls) m_Tip.Show(Text.Key("USE_DELUXE_ROLL_INFORMATION_TEXT"), ThrowOrBuy, delay: 0.5f, displayTime: 3);
    }

    /// <summary>Shows or hides the hint that the player can hold the roll button. Called each frame.</summary>
    public void Refresh() => m_Hint.Active = Dice > 1 && !m_IsRolling && !m_Rolled.Active && m_Street.AimedTile == m_Street.TokenTile;

    protected override void OnEnable()
    {
        Hear(InventoryEvents.OnInventoryUpdated, Show);
        Hear(Stage.Current.Scenes.Loaded, HoldThemeBack);
    }

    protected override bool Arranges => true;

    protected override void Arrange()
    {
        m_Controls.Scale = m_Corner.Scale = new Vector2(WindowShape.Grown);
        m_Controls.Position = new Vector2(0, 78) * WindowShape.Grown;
    }

    /// <summary>
    /// Lets the lobby's music wait until the player leaves this view. It would begin when the lobby opens behind the board, because the player's
    /// last table has ended.
    /// </summary>
    private void HoldThemeBack(string scene)
    {
        m_HadTheme = scene == SceneNames.MAIN_SCENE;
        SoundManager.Instance.FadeOutSound(SoundNames.THEME, MUSIC_SECONDS);
    }

    /// <summary>Gives the street back at once, and then fades out. The usual buttons take the place of those for deluxe dice.</summary>
    public void Leave()
    {
        // Otherwise, night could still fall in this frame, at whose end the view is destroyed.
        StopRoutines();
        Restore();
        m_Controls.Active = m_Corner.Active = false;
        m_Jackpot.Show(false);
        // Before night begins to fall, nothing is visible yet.
        if (Alpha == 0) Destroy();
        else this.TweenAlpha(0, LEAVE_SECONDS, Ease.Linear).Replacing().OnComplete(Destroy);
    }

    protected override void OnDestroy() => Restore();

    private void Restore()
    {
        // If another kind of dice has already taken over the street, there is nothing to restore.
        if (m_Street.Factors != m_Windows) return;
        m_Street.Factors = null;
        SoundManager.Instance.FadeOutSound(SoundNames.PAID_ROLL_MUSIC_LOOP, MUSIC_SECONDS);
        if (m_HadTheme && Stage.Current.Scenes.Current == SceneNames.MAIN_SCENE) SoundManager.Instance.FadeInSound(SoundNames.THEME, MUSIC_SECONDS);
    }

    private void Show()
    {
        m_Left.Text = Text.Key("TOTAL_ROLLS_X", ("AMOUNT", $"{Dice}"));
        // The last roll can't be stopped any more.
        m_Stop.Active = m_IsAuto && Dice > 0;
        m_Roll.Active = !m_Stop.Active;
        m_Roll.Interactable = !m_IsRolling;
        m_Roll.CanBeHeld = Dice > 1;
        m_Jackpot.Invites = Dice > 0 && !m_IsRolling;
        m_Roll.Text = Text.Key(m_IsRolling ? "ROLLING" : m_HasThrown ? "ROLL_AGAIN" : "ROLL_NOW");
        m_Close.Interactable = !m_IsRolling;
        m_Corner.TweenY(m_IsRolling ? CORNER_AWAY * WindowShape.Grown : 0, CORNER_SECONDS, Ease.OutQuad).Replacing();
    }

    private void ThrowOrBuy()
    {
        if (Dice > 0)
        {
            Throw();
            return;
        }
        // A player who can't buy dice has nothing left to do here.
        _ = DiceOffer.Open(Die, m_Leave);
    }

    private void ThrowAll()
    {
        if (IsBusy || Dice == 0) return;
        m_IsAuto = true;
        Throw();
    }

    private void Stop()
    {
        m_IsAuto = false;
        Show();
    }

    private async void Throw()
    {
        if (IsBusy) return;
        m_IsRolling = true;
        m_Tip.Hide();
        Show();
        BoardwalkPaidRollResponseData? thrown = null;
        try
        {
            thrown = await BoardwalkPaidRollController.Instance.Throw(Die, m_IsAuto);
        }
        finally
        {
            if (thrown is null && !IsDestroyed)
            {
                m_IsRolling = m_IsAuto = false;
                Show();
            }
        }
        if (thrown is null) return;
        var isFirstWalk = !m_Board.HasPaidRolls;
        // On the server, the piece has already moved, whether its walk is shown or not.
        m_Board.PaidRollPlaces[m_Config.ConfigId] = thrown.Rolls[^1].TileIndex;
        if (IsEnabled) Play(thrown, isFirstWalk);
        // The player has left in the meantime, so there is no show that unlocks the board at its end.
        else BoardwalkManager.Instance.EndRoll();
    }

    private void Play(BoardwalkPaidRollResponseData thrown, bool isFirstWalk)
    {
        var pace = m_IsAuto ? AUTO_PACE : 1;
        int[] factors = [.. m_Board.Tiles.Select(tile => thrown.FactorOf(tile.Index))];
        var dice = new DeluxeThrow(m_Look, factors, m_Config.JackpotAmount, pace, m_Jackpot) { Rolled = ShowRolled };
        var show = new ThrowShow(m_Street, m_Board.Tiles, m_Street.TokenTile, thrown.Rolls, m_OnStreet, dice);
        Add(show);
        // The "Stop" button works even while a tile's card is open.
        if (m_IsAuto) m_Controls.BringToFront();
        m_Jackpot.BeginThrow();
        // Before the first roll, the factors are running already.
        if (m_HasThrown) SoundManager.Instance.PlaySound(SoundNames.PAID_ROLL_MULTIPLIER_SPINNER_START);
        m_HasThrown = true;
        Show();
        // While the dice roll automatically, the number that is left draws attention after each throw.
        if (m_IsAuto) m_Counter.TweenScale(1.25f, 0.25f, Ease.OutBack).OnComplete(() => m_Counter.TweenScale(1, 0.25f, Ease.OutBack));
        // The player may have moved the street away from the piece.
        m_Street.GoTo(m_Street.TokenTile);
        Run(StopWindows(factors, pace));
        Run(PlayToEnd(show, pace, isFirstWalk));
    }

    private IEnumerator PlayToEnd(ThrowShow show, float pace, bool isFirstWalk)
    {
        yield return new Seconds(UNTIL_DICE / pace);
        yield return show.Run(show.Play());
        show.DestroyNow();
        m_IsRolling = false;
        m_Rolled.TweenScale(new Vector2(1, 0), ROLLED_SECONDS, Ease.Linear).Replacing().OnComplete(() => m_Rolled.Active = false);
        m_Jackpot.Show(true);
        if (m_IsAuto && Dice > 0)
        {
            Throw();
            yield break;
        }
        Stop();
        // The player may still be hurrying the show. The same press would now roll the next die, open the collection by the piece, or leave the dice.
        var pause = show.IsHurried ? Haste.LONG : WATCHED_SECONDS;
        m_Street.AfterRoll.Begin(pause);
        PopupManager.Instance.IgnoreEscape(pause);
        // A player without dice left is offered more, but not right after their very first deluxe roll.
        if (Dice == 0 && !isFirstWalk && DiceOffer.IsOpenFor(Die))
        {
            // The offer covers "Roll again", which the player may be about to press.
            PopupManager.Instance.IgnoreLatePress();
            _ = DiceOffer.Open(Die);
        }
    }

    private void ShowRolled(IReadOnlyList<int> eyes)
    {
        m_Eyes.Clear();
        foreach (var value in eyes) m_Eyes.Add(new Image($"dice/{m_Look}_{value}", 58));
        (m_Rolled.Active, m_Rolled.Scale) = (true, new Vector2(1, 0));
        m_Rolled.TweenScale(1, ROLLED_SECONDS, Ease.Linear).Replacing();
    }

    /// <summary>Stops the tiles' factors one after the other, starting at the piece. Factors out of sight stop without a pause.</summary>
    private IEnumerator StopWindows(IReadOnlyList<int> factors, float pace)
    {
        m_Windows.Start();
        yield return new Seconds(UNTIL_STOP / pace);
        var from = m_Street.TokenTile;
        for (var i = 0; i < factors.Count; i++)
        {
            var tile = (from + i) % factors.Count;
            m_Windows.Stop(tile, factors[tile], i);
            if (i < IN_SIGHT) yield return new Seconds(BETWEEN_STOPS / pace);
        }
    }
}

/// <param name="Dice">The material of the dice, such as "jade".</param>
/// <param name="Factors">By how much each tile multiplies its payment.</param>
/// <param name="Jackpot">The highest possible win, by which the size of a win is judged.</param>
/// <param name="Pace">The speed of the show; 1 is normal.</param>
/// <param name="Board">The board above the street, which adds up the wins.</param>
internal sealed record DeluxeThrow(string Dice, IReadOnlyList<int> Factors, long Jackpot, float Pace, JackpotBoard Board)
{
    private const float CARD_STAYS = 2;

    /// <summary>Called with the numbers of each roll when its dice leave the street.</summary>
    public required Action<IReadOnlyList<int>> Rolled { get; init; }

    /// <summary>
    /// Seconds after which a tile's card closes by itself, while the dice roll automatically. Null if the player closes it.
    /// </summary>
    public float? CardStays => Pace > 1 ? CARD_STAYS : null;

    /// <summary>Returns by how much a payment is multiplied. For anything but chips, this is 1.</summary>
    public int FactorOf(BoardwalkThrowDiceData roll, BoardwalkThrowDiceActionData action) =>
        action.Action != ThrowDiceAction.ReceiveChips ? 1
        : Factors.ElementAtOrDefault(action.Description == BoardwalkThrowDiceActionData.PASSED_GO ? 0 : roll.TileIndex) is > 0 and var factor ? factor : 1;
}
