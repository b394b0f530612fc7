using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Notices;

/// <summary>The village's letter box with its flag, the number of new letters, and a button that takes all gifts.</summary>
internal sealed class MailBox : Frame
{
    private const float UP = 226, DOWN = 130, FALLEN = -96;
    private const float FALL_SECONDS = 0.4f;

    private readonly Image m_Letters = new("news/mailbox_letters", 108) { Position = new Vector2(-30, 223) };
    private readonly Image m_Flag = new("news/mailbox_flag", 84) { Position = new Vector2(88, UP) };
    private readonly Image m_Box = new("news/mailbox", 368) { Y = 120 };
    private readonly Label m_Title = new("", TextLook.DarkBold, 32) { MaxWidth = 360 };
    private readonly Label m_Words = new("", TextLook.Faint, 24) { Size = new Vector2(352, 84), Wraps = true, LineHeight = 1.15f };
    private readonly Button m_Take;
    private bool m_IsUp = true;

    public MailBox(Func<Task> takeAll) : base("ui/frame_sheet")
    {
        Size = new Vector2(408, 732);
        m_Take = new Button("ui/btn_orange", "", takeAll, 38) { Name = "TakeAllButton", Size = new Vector2(344, 96), Y = -286, IsArmed = true };
        Add(m_Box, m_Letters, m_Flag, m_Title, m_Words, m_Take);
    }

    /// <param name="waiting">The number of letters, new or not, with which the player can still do something.</param>
    public void Show(int newLetters, int waiting, int gifts)
    {
        m_Title.Text = (newLetters, waiting) switch
        {
            (0, 0) => Text.Key("ALL_READ"),
            (0, 1) => Text.Key("ONE_LETTER_WAITS"),
            (0, _) => Text.Key("X_LETTERS_WAIT", ("AMOUNT", $"{waiting}")),
            (1, _) => Text.Key("ONE_NEW_LETTER"),
            _ => Text.Key("X_NEW_LETTERS", ("AMOUNT", $"{newLetters}")),
        };
        m_Words.Text = gifts switch
        {
            0 => newLetters + waiting == 0 ? Text.Key("PEMBRIK_LOOKS_IN") : default,
            1 => Text.Key("GIFT_AMONG_THEM"),
            _ => Text.Key("X_GIFTS_AMONG_THEM", ("AMOUNT", $"{gifts}")),
        };
        m_Take.Label.Text = gifts switch
        {
            1 => Text.Key("TAKE_GIFT"),
            2 => Text.Key("TAKE_BOTH_GIFTS"),
            _ => Text.Key("TAKE_ALL_GIFTS", ("AMOUNT", $"{gifts}")),
        };
        m_Take.Active = gifts > 0;
        (m_Title.Y, m_Words.Y) = gifts > 0 ? (-148, -198) : (-196, -256);
        m_Letters.Active = newLetters > 0 || gifts > 0;
        if (m_IsUp == m_Letters.Active) return;
        m_IsUp = m_Letters.Active;
        m_Flag.TweenRotation(m_IsUp ? 0 : FALLEN, FALL_SECONDS, Ease.OutBounce).Replacing();
        m_Flag.TweenY(m_IsUp ? UP : DOWN, FALL_SECONDS, Ease.OutBounce).Replacing();
    }
}
