using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Gallery;

namespace Quillfern.Desktop.Gallery;

/// <summary>Shows one exhibit at a time: left and right change the exhibit, up and down its state.</summary>
internal sealed class GalleryBrowser : Node
{
    private readonly List<(Exhibit Exhibit, ExhibitState? State)> m_Pages = [];
    private Node? m_Shown;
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
    }

    public string Title => m_Pages[m_Page] is var (exhibit, state) && state is null ? exhibit.Name : $"{exhibit.Name}/{state?.Name}";

    protected override void OnStart() => Turn(0);

    public void TurnExhibit(int by)
    {
        var now = m_Pages[m_Page].Exhibit;
        do m_Page = (m_Page + by + m_Pages.Count) % m_Pages.Count;
        while (m_Pages[m_Page].State is not null || m_Pages[m_Page].Exhibit == now && m_Pages.Count > 1 + now.States.Length);
        Turn(0);
    }

    public void Turn(int by)
    {
        m_Page = (m_Page + by + m_Pages.Count) % m_Pages.Count;
        m_Shown?.DestroyNow();
        var (exhibit, state) = m_Pages[m_Page];
        m_Shown = exhibit.Build();
        state?.Show(m_Shown);
        Add(m_Shown);
    }

    protected override void DrawOver(Painter painter) =>
        painter.Write($"{m_Page + 1} of {m_Pages.Count}   {Title}", TextLook.Light, 24, new Vector2(Box.Left + 16, Box.Bottom + 16), Colour.White);
}
