using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Rolls;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.View;

/// <summary>The button for the free roll, with two dice beside it. While the player has to wait, it shows the remaining time.</summary>
internal sealed class RollButton : Node
{
    private readonly Image m_Glow = new("fx/glow", 760) { Scale = new Vector2(1, 0.42f), Tint = "#FFB04A", Light = true };
    private readonly Button m_Button;
    private bool m_IsReady = true;

    public RollButton()
    {
        m_Button = new Button("ui/btn_orange", "", Press, 46) { Name = "RollButton", Size = new Vector2(430, 116), Ends = 50 };
        Add(m_Glow);
        Add(m_Button);
        Add(new Image("board/die_paper", 108) { Position = new Vector2(-214, 22), Rotation = 12 });
        Add(new Image("board/die_ember", 92) { Position = new Vector2(210, 34), Rotation = -14 });
    }

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Show);
        HearAny(BoardwalkEvents.OnLockBoardStateChanged, Show);
        Show();
    }

    /// <summary>
    /// Rolls the free dice. If they aren't ready yet, shows how many rolls the player still needs for a chest. If such a chest waits, offers
    /// it first.
    /// </summary>
    private async Task Press()
    {
        var manager = BoardwalkManager.Instance;
        // The player may still be waiting for a house. When it comes, it is shown, and the dice have to be rolled afterwards.
        await manager.Built;
        if (!AnswersInput) return;
        if (manager is { CanRollDice: true, JackpotReward: null } or not { BoardwalkData.HasRollRow: true }) await manager.DoDiceRoll();
        else PopupManager.Instance.Show(RollRow.Of(manager.BoardwalkData));
    }

    private void Show()
    {
        var manager = BoardwalkManager.Instance;
        m_Glow.Active = manager.CanRollDice;
        m_Button.Interactable = !manager.DoingDiceRoll;
        if (m_IsReady != manager.CanRollDice) m_Button.Paint(manager.CanRollDice ? "ui/btn_orange" : "ui/btn_grey");
        m_IsReady = manager.CanRollDice;
        m_Button.Text = Text.Key(manager.DoingDiceRoll ? "ROLLING" : manager.CanRollDice ? "ROLL_NOW" : "ROLL_AGAIN_IN");
        m_Button.Label.Type = manager.DoingDiceRoll || manager.CanRollDice ? 46 : 36;
        m_Button.Sub = manager.DoingDiceRoll || manager.CanRollDice ? "" : Times.FormatTimeSeconds(Math.Ceiling(manager.TimeUntilClaim));
    }
}
