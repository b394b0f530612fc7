using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Notices;

/// <summary>Lists the letters in the box, the newest first, with a button that takes all gifts at once.</summary>
public sealed class MessagesPopup : BasePopup
{
    private const float PUSH_SECONDS = 0.2f, SECONDS_BETWEEN = 0.4f;

    private ListWell m_Letters = new();
    private Node m_NoLetters = new();
    private MailBox m_Box = new(static () => Task.CompletedTask);

    /// <summary>The IDs of the letters that were new when this popup first showed them.</summary>
    private readonly HashSet<string> m_New = [];

    /// <summary>The letters in the list, from the top down.</summary>
    private Notification[] m_Listed = [];

    /// <summary>Waits until the pointer has left the list, and then removes the letters whose gift has been taken. Null before the first one.</summary>
    private Routine? m_CloseUp;

    /// <summary>How often the pointer had been pressed when this popup opened.</summary>
    private int m_PressesBefore;

    private static LetterBox Post => LetterBox.Instance;

    private IEnumerable<LetterRow> Rows => m_Letters.Find<LetterRow>().Where(static row => row.IsActiveInTree);

    protected override Node Build()
    {
        m_New.Clear();
        m_CloseUp?.Stop();
        (m_Listed, m_PressesBefore) = ([], Stage.Current.Pointer.Presses);
        return new PopupPanel(Text.Key("MESSAGES"), Hide)
        {
            Size = new Vector2(1440, 860),
            Y = -12,
            Content =
            {
                (m_Box = new MailBox(TakeAll) { Position = new Vector2(-468, -3) }),
                new Node
                {
                    Size = new Vector2(924, 732),
                    Position = new Vector2(218, -3),
                    Content = { (m_Letters = new ListWell { Stretch = 0, Padding = new Edges(10, 10, 4, 10) }),
                        (m_NoLetters = new EmptyLetterBox(Hide) { Stretch = 0 }) },
                },
            },
        };
    }

    protected override void OnShown()
    {
        Hear(Post.Changed, Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var letters = Post.Letters;
        m_New.UnionWith(letters.Where(Post.IsNew).Select(static letter => letter.ID));
        var places = Rows.ToDictionary(static row => row, static row => row.WorldPosition.Y);
        m_Listed = Arranged(letters);
        m_Letters.Rows = m_Listed.Select(letter => new ListRow(letter.ID, letter, () => new LetterRow(letter, m_New.Contains(letter.ID))));
        (m_Letters.Active, m_NoLetters.Active) = (m_Listed.Length > 0, m_Listed.Length == 0);
        m_Letters.ArrangeNow();
        foreach (var row in Rows)
            if (places.TryGetValue(row, out var before)) row.Push(before, PUSH_SECONDS);
        m_Box.Show(
            letters.Count(letter => m_New.Contains(letter.ID)),
            letters.Count(static letter => letter.Gift is not null || letter.Buttons.Count > 0),
            letters.Count(static letter => letter.Gift is not null));
        // Letters count as seen as soon as this popup shows them. New ones still keep their striped edge until the popup closes.
        Post.MarkAsSeen();
    }

    /// <summary>
    /// Returns the letters as they lie in the list. Until the pointer has left the list, a letter whose gift has been taken keeps its place, since the
    /// player may be about to press the button of the next one.
    /// </summary>
    private Notification[] Arranged(IReadOnlyList<Notification> letters)
    {
        // Players who haven't pressed the mouse since this popup opened may be using the keys, and the pointer may rest anywhere.
        var taken = Stage.Current.Pointer.Presses == m_PressesBefore ? []
            : Array.FindAll(m_Listed, letter => letters.All(other => other.ID != letter.ID) && IsTakenHere(letter));
        if (taken.Length == 0) return [.. letters];
        if (m_CloseUp is not { IsDone: false })
        {
            var away = new WaitForPointerToLeave(m_Letters);
            if (away.IsOver()) return [.. letters];
            m_CloseUp = this.DelayedAction(CloseUp, away);
        }
        return [.. letters.Concat(taken).OrderBy(letter => Array.FindIndex(m_Listed, before => before.ID == letter.ID))];

        bool IsTakenHere(Notification letter) => Rows.Any(row => row.Letter.ID == letter.ID && row.IsBeingTaken);
    }

    private void CloseUp()
    {
        m_CloseUp?.Stop();
        Refresh();
    }

    private async Task TakeAll()
    {
        var box = m_Box;
        // The player has finished taking single gifts, so the letters of these gifts needn't keep their places any more.
        CloseUp();
        foreach (var letter in Post.Letters.Where(static letter => letter.Gift is not null).ToArray())
        {
            if (Rows.FirstOrDefault(row => row.Letter.ID == letter.ID) is not { IsBeingTaken: false } row) continue;
            // If the player was already taking this gift elsewhere, its letter has been removed by now. That is no failure.
            if (!await row.Claim() && Post.Letters.Contains(letter)) return;
            // The box still exists while the closed popup fades out.
            if (!await Waits.WaitForSeconds(SECONDS_BETWEEN, box.DestroyToken) || !IsOpen) return;
        }
    }
}
