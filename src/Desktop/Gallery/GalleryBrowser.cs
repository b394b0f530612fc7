/*
 * Lays the exhibits out in one flat list, where each exhibit's plain page comes directly before
 * the pages of its states, and keeps the index of the page on show. OnStart connects the keyboard
 * to Answer, which turns a key into a target index. Show checks that index, stores it, and
 * replaces the exhibit and the title together.
 */
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;

namespace Quillfern.Desktop.Gallery;

/// <summary>
/// Shows one exhibit at a time. The left and right keys change the exhibit. The up and down keys go through the states of all exhibits.
/// </summary>
internal sealed class GalleryBrowser : Node
{
    private readonly List<(Exhibit Exhibit, ExhibitState? State)> m_Pages = [];
    private readonly Node m_Place = new() { Stretch = 0 };
    private readonly Label m_Title = new("", TextLook.Light, 24) { Anchor = Anchors.Bottom, Y = 12 };
    private int m_Page;

    public GalleryBrowser(IReadOnlyList<Exhibit> exhibits, string? first)
    {
        Stretch = 0;
        foreach (var exhibit in exhibits)
        {
            m_Pages.Add((exhibit, null));
            foreach (var state in exhibit.States) m_Pages.Add((exhibit, state));
        }
        if (first is not null) m_Page = m_Pages.IndexOf(ExhibitPicture.Find(exhibits, first));
        Add(m_Place);
        Add(m_Title);
    }

    protected override void OnStart()
    {
        Hear(Stage.Current.Keyboard.Unanswered, Answer);
        Show(m_Page);
    }

    private void Answer(InputEvent key)
    {
        switch (key.Key)
        {
            case Key.Right: Show(m_Pages.FindIndex(m_Page + 1, IsFirstOfAnother)); break;
            // The inner search finds the current exhibit's plain page, and the outer one goes back
            // from there. With the pages A, A/x, B, B/y and B/y on show, they give 2 and then 0.
            case Key.Left: Show(m_Pages.FindLastIndex(m_Pages.FindIndex(IsShown), IsFirstOfAnother)); break;
            case Key.Down: Show(m_Page + 1); break;
            case Key.Up: Show(m_Page - 1); break;
            case Key.Escape: Stage.Current.Quit(); break;
        }
    }

    private bool IsShown((Exhibit Exhibit, ExhibitState? State) page) => page.Exhibit == m_Pages[m_Page].Exhibit;
    private bool IsFirstOfAnother((Exhibit Exhibit, ExhibitState? State) page) => page.State is null && !IsShown(page);

    private void Show(int page)
    {
        // Up and Down can step outside the list, and a search without a match gives -1. Both end
        // here, so the current page stays.
        if (page < 0 || page >= m_Pages.Count) return;
        m_Page = page;
        m_Place.Clear();
        var (exhibit, state) = m_Pages[page];
        var node = exhibit.Build();
        state?.Show(node);
        m_Place.Add(node);
        m_Title.Text = state is null ? exhibit.Name : $"{exhibit.Name}: {state.Name}";
    }
}
