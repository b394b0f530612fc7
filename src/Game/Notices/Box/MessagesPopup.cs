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

    private static LetterBox Post => LetterBox.Instance;

    private IEnumerable<LetterRow> Rows => m_Letters.Find<LetterRow>().Where(static row => row.IsActiveInTree);

    protected override Node Build()
    {
        m_New.Clear();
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
        m_Letters.Rows = letters.Select(letter => new ListRow(letter.ID, letter, () => new LetterRow(letter, m_New.Contains(letter.ID))));
        (m_Letters.Active, m_NoLetters.Active) = (letters.Count > 0, letters.Count == 0);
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

    private async Task TakeAll()
    {
        var box = m_Box;
        foreach (var letter in Post.Letters.Where(static letter => letter.Gift is not null).ToArray())
        {
            if (Rows.FirstOrDefault(row => row.Letter.ID == letter.ID) is not { IsBeingTaken: false } row) continue;
            // If the player was already taking this gift elsewhere, its letter has been removed by now. That is no failure.
            if (!await row.Claim() && Post.Letters.Contains(letter) || !await Waits.WaitForSeconds(SECONDS_BETWEEN, box.DestroyToken)) return;
        }
    }
}
