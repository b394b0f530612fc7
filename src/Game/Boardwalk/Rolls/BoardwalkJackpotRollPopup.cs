using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <param name="Done">How many rolls of the series the player has done.</param>
/// <param name="All">The number of rolls in the series. The last one brings a chest.</param>
public sealed record RollRow(int Done, int All, int Chest) : IPopupArguments<BoardwalkJackpotRollPopup>
{
    /// <summary>Whether the player has won the chest and can open it.</summary>
    public bool IsWon { get; init; }

    internal static RollRow Of(BoardwalkData board)
    {
        var isWon = BoardwalkManager.Instance.JackpotReward is not null;
        var all = board.BoardwalkJackpotRollNumber;
        return new(isWon ? all : board.BoardwalkRollNumber, all, board.BoardwalkJackpotRollItemID) { IsWon = isWon };
    }
}

/// <summary>
/// Shows how close the player is to a chest. Each free roll moves the piece one place further, and the last roll of the series brings the
/// chest, to be opened now or later.
/// </summary>
public sealed class BoardwalkJackpotRollPopup : BasePopup<RollRow>
{
    /// <summary>How much lower the panel is when nothing stands below the rolls.</summary>
    private const float UNUSED = 164;

    private const int SEVENTH = 7;

    private ItemInfo? m_Info;
    private Label? m_Time, m_Next, m_Or;
    private Button? m_Button;
    private bool m_IsLow;

    protected override Node Build()
    {
        m_IsLow = HasNothingBelow;
        var (height, down) = m_IsLow ? (740 - UNUSED, UNUSED / 2) : (740, 0);
        var infoButton = new Vector2(544, -102 - down);
        var panel = new PopupPanel(Text.Key(Arguments.All == SEVENTH ? "SEVENTH_ROLL" : "JACKPOT"), Arguments.IsWon ? null : Hide) { Size = new Vector2(1300, height), Y = -10 };
        panel.Add(new Frame("ui/frame_felt")
        { Size = new Vector2(1180, 440), Y = 74 - down, Content = { new RollRowView(Arguments, Arguments.IsWon ? Open : Explain) } });
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/info", Explain, 64)
        { Name = "ChestInfoButton", Position = infoButton, Active = ItemManager.Instance.GetItemData(Arguments.Chest) is not null });
        panel.Add(m_Info = new ItemInfo(leansLeft: true) { Position = infoButton + new Vector2(0, 34) });
        panel.Add(new RoundButton("ui/btn_round_blue", "icons/help", static () => TipManager.Instance.ShowTip(TipId.BoardwalkJackpotRoll, force: true), 112)
        {
            Name = "HelpButton",
            Position = new Vector2(-628, 348 - down),
        });
        if (Arguments.IsWon)
        {
            panel.Add(new Button("ui/btn_naked", Text.Key("KEEP_IT"), Collect)
            { Name = "KeepButton", Size = new Vector2(400, 120), Position = new Vector2(-220, -248) });
            panel.Add(new Button("ui/btn_orange", Text.Key("OPEN"), Open)
            { Name = "OpenChestButton", Size = new Vector2(400, 120), Position = new Vector2(220, -248) });
            return panel;
        }
        panel.Add(m_Next = new Label(Text.Key("NEXT_FREE_ROLL_IN"), TextLook.Faint, 28)
        { Pivot = Anchors.Left, Position = new Vector2(-590, -214), MaxWidth = 560 });
        panel.Add(m_Time = new Label("", TextLook.DarkBold, 56) { Pivot = Anchors.Left, Position = new Vector2(-590, -268) });
        panel.Add(m_Or = new Label(Text.Key("OR"), TextLook.Faint, 28) { Position = new Vector2(40, -246), MaxWidth = 160 });
        panel.Add(m_Button = new Button("ui/btn_orange", Text.Key("ROLL_NOW"), GoOn)
        { Name = "OkButton", Size = new Vector2(460, 120), Position = new Vector2(360, -246) });
        return panel;
    }

    /// <summary>Lists what is in the chest.</summary>
    private void Explain()
    {
        if (ItemManager.Instance.GetItemData(Arguments.Chest) is { } chest) m_Info?.Show(chest);
    }

    protected override void OnShown()
    {
        Hear(TimeEvents.OnSecondPassed, ShowTime);
        ShowTime();
    }

    /// <summary>Closes the popup and lets the chest fly to the inventory.</summary>
    private void Collect()
    {
        BoardwalkManager.Instance.JackpotReward = null;
        Hide();
        PopupManager.Instance.Show(Reward.Of(Prize.Item(Arguments.Chest), Text.Key("RECEIVED")) with { IsAtTable = true });
    }

    private void Open()
    {
        BoardwalkManager.Instance.JackpotReward = null;
        Hide();
        if (ItemManager.Instance.GetItemData(Arguments.Chest) is { } chest) _ = InventoryManager.Instance.OpenChest(chest);
    }

    /// <summary>Whether the button offers dice for sale, since the player has to wait for the next free roll.</summary>
    private static bool CanBuy => PaidRollIntroduction.IsFarEnough && !BoardwalkManager.Instance.CanRollDice;

    /// <summary>Whether the player can neither roll nor buy dice, so that there is no button to show.</summary>
    private bool HasNothingBelow => !Arguments.IsWon && !CanBuy && !BoardwalkManager.Instance.CanRollDice;

    /// <summary>Rolls the free dice if they are ready, or else opens the merchant's stall if the button offers that.</summary>
    private void GoOn()
    {
        Hide();
        _ = CanBuy ? DiceOffer.Open(DiceOffer.IsOpenFor(ItemIds.JADE_DICE) ? ItemIds.JADE_DICE : DiceOffer.First ?? ItemIds.JADE_DICE) : BoardwalkManager.Instance.DoDiceRoll();
    }

    private void ShowTime()
    {
        if (m_IsLow != HasNothingBelow) Redraw();
        if (m_Time is not { IsDestroyed: false } time) return;
        var isReady = BoardwalkManager.Instance.CanRollDice;
        time.Active = m_Next!.Active = CanBuy;
        time.Text = Times.FormatTimeSeconds(Math.Ceiling(BoardwalkManager.Instance.TimeUntilClaim));
        m_Or!.Active = CanBuy;
        m_Button!.Active = isReady || CanBuy;
        m_Button.Text = Text.Key(isReady ? "ROLL_NOW" : "BUY_ROLL");
        m_Button.Icon = CanBuy ? "dice/jade" : null;
    }
}
