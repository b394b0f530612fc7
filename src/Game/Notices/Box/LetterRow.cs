using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>A letter in the letter box. It has buttons for the answers or, if it needs no answer, a button that deletes it.</summary>
internal sealed class LetterRow : Node
{
    private const float LINE = 856;

    private readonly Node m_Sheet;
    private readonly Button? m_Take;

    public LetterRow(Notification letter, bool isNew)
    {
        (Letter, Name, Size) = (letter, $"Letter {letter.ID}", new Vector2(0, 132));
        m_Sheet = letter.Action is { } open ? new Sheet(open) { Name = "OpenLetterButton" } : new Frame("ui/frame_sheet");
        m_Sheet.Stretch = 0;
        Add(m_Sheet);
        var picture = letter.Icon?.Invoke(100);
        if (picture is not null)
        {
            (picture.Anchor, picture.Pivot, picture.X) = (Anchors.Left, Anchors.Centre, 74);
            m_Sheet.Add(picture);
        }
        if (isNew) m_Sheet.Add(UnreadStripes.Edge(LINE));
        var answers = new Row { Anchor = Anchors.Right, Spacing = 10 };
        if (letter.Gift is not null)
            answers.Add(m_Take = new Button("ui/btn_green_small", Text.Key("TAKE_GIFT"), Claim, 28) { Name = "TakeGiftButton", Size = new Vector2(170, 76) });
        foreach (var answer in letter.Buttons)
            answers.Add(new Button(answer.Picture, answer.Label, answer.Press, 28)
            {
                Name = answer.Name,
                Size = new Vector2(letter.Buttons.Count > 1 ? 196 : 170, 76),
            });
        if (letter.Extra is { } extra)
            answers.Add(new Button(extra.Picture, extra.Label, extra.Press, 28) { Name = "ExtraButton", Size = new Vector2(170, 76) });
        if (letter is { Buttons.Count: 0, Gift: null })
            answers.Add(new RoundButton("ui/btn_round_naked", "icons/close", PutAway, 68) { Name = "PutAwayButton" });
        answers.Position = new Vector2(-20, isNew ? 4 : 0);
        var (left, width) = (picture is null ? 32 : 140, letter.Extra is not null ? 430 : answers.Children.Count > 1 ? 290 : 510);
        // Without stripes below them, the words are lower, in the middle of the sheet.
        var shift = isNew ? 0 : -7;
        // The long title of an invitation gets a second line instead of the letter's age. Urgent letters are always new.
        var title = new Label(letter.Title, isNew ? TextLook.DarkBold : TextLook.Dark, 29) { Name = "Title", Anchor = Anchors.Left };
        if (letter.IsUrgent)
            (title.Position, title.Size, title.Align, title.Wraps, title.PrefersOneLine, title.LineHeight) =
                (new Vector2(left, 26 + shift), new Vector2(width, 60), Anchors.Left, true, true, 1);
        else (title.Position, title.MaxWidth) = (new Vector2(left, 43 + shift), width);
        m_Sheet.Add(title);
        m_Sheet.Add(new Label(letter.Message, TextLook.Faint, 22)
        {
            Name = "Message",
            Anchor = Anchors.Left,
            Position = new Vector2(left, (letter.IsUrgent ? -28 : 3) + shift),
            Size = new Vector2(width, 42),
            Align = Anchors.Left,
            Wraps = true,
            PrefersOneLine = true,
            LineHeight = 1,
        });
        // Not every server says when a letter was written.
        if (!letter.IsUrgent && letter.FireTime > 0)
            m_Sheet.Add(new TimeLabel(() => Times.GetTimeAgoText(letter.FireTime), TextLook.Faint, 20)
            { Anchor = Anchors.Left, Position = new Vector2(left, -31 + shift), Alpha = 0.8f });
        m_Sheet.Add(answers);
    }

    public Notification Letter { get; }

    /// <summary>Whether the gift has been requested and not arrived yet.</summary>
    public bool IsBeingTaken => m_Take is { Interactable: false };

    /// <summary>Takes the letter's gift. Returns false if that fails.</summary>
    public async Task<bool> Claim()
    {
        if (m_Take is not { Interactable: true }) return false;
        m_Take.Interactable = false;
        var isTaken = await GiftLetters.Claim(Letter, isInBox: true);
        // The letter may have gone meanwhile, because the player has taken the gift elsewhere.
        if (!isTaken && !IsDestroyed && LetterBox.Instance.Letters.Contains(Letter)) m_Take.Interactable = true;
        return isTaken;
    }

    /// <summary>Moves the row smoothly from its previous place, after other letters have come or gone.</summary>
    /// <param name="before">Previous Y position in world coordinates.</param>
    public void Push(float before, float seconds)
    {
        if (Math.Abs(before - WorldPosition.Y) < 1) return;
        m_Sheet.Y = (before - WorldPosition.Y) / WorldScale;
        m_Sheet.TweenY(0, seconds, Ease.OutCubic);
    }

    private void PutAway() => NotificationManager.Instance.PutAway(Letter);
}
