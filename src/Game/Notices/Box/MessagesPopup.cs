using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Notices;

/// <summary>What lies in the letter box, the newest first, and a way to take all gifts at once.</summary>
public sealed class MessagesPopup : BasePopup
{
    private const float HEIGHT = 732;
    private const float PUSH_SECONDS = 0.2f, SECONDS_BETWEEN = 0.4f;

    private static readonly Vector2 m_Well = new(924, HEIGHT);

    private readonly List<LetterRow> m_Rows = [];
    private Node m_Right = new();
    private MailBox m_Box = new(static () => Task.CompletedTask);
    private double m_SeenBefore;
    private static LetterBox Post => LetterBox.Instance;

    protected override Node Build()
    {
        m_SeenBefore = Post.SeenUntil;
        return new PopupPanel(Text.Key("MESSAGES"), Hide)
        {
            Size = new Vector2(1440, 860),
            Y = -12,
            Content = { (m_Box = new MailBox(TakeAll) { Position = new Vector2(-468, -3) }), (m_Right = new Node { Size = m_Well, Position = new Vector2(218, -3) }) },
        };
    }

    protected override void OnShown()
    {
        Hear(Post.Changed, Refresh);
        m_Rows.Clear();
        Refresh();
    }

    private void Refresh()
    {
        var letters = Post.Letters;
        if (!letters.Select(static letter => letter.ID).SequenceEqual(m_Rows.Select(static row => row.Letter.ID)) || m_Rows.Count == 0) Lay(letters);
        m_Box.Show(letters.Count(letter => letter.FireTime > m_SeenBefore), letters.Count(static letter => letter.Gift is not null));
        // Read as soon as it lies there. The stripes stay until the box closes.
        Post.MarkAsSeen();
    }

    private void Lay(IReadOnlyList<Notification> letters)
    {
        var known = m_Rows.ToDictionary(static row => row.Letter.ID, static row => row.Y);
        m_Rows.Clear();
        m_Right.Clear();
        if (letters.Count == 0)
        {
            m_Right.Add(new NoPost(Hide) { Stretch = 0 });
            return;
        }
        var list = new Column { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(m_Well.X - 44, 0), Anchor = Anchors.TopLeft };
        foreach (var letter in letters)
        {
            var row = new LetterRow(letter, letter.FireTime > m_SeenBefore);
            m_Rows.Add(row);
            list.Add(row);
        }
        m_Right.Add(new ScrollWell { Stretch = 0, Content = { list } });
        list.ArrangeNow();
        foreach (var row in m_Rows)
            if (known.TryGetValue(row.Letter.ID, out var before) && before != row.Y) row.Push(before, PUSH_SECONDS);
    }

    private async Task TakeAll()
    {
        var box = m_Box;
        foreach (var letter in Post.Letters.Where(static letter => letter.Gift is not null).ToArray())
        {
            if (m_Rows.Find(row => row.Letter.ID == letter.ID) is not { } row) continue;
            // One that was being taken already is gone by now.
            if (!await row.Take() && Post.Letters.Contains(letter) || !await Waits.WaitForSeconds(SECONDS_BETWEEN, box.DestroyToken)) return;
        }
    }
}
