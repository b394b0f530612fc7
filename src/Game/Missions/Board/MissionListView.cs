using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>Notes on cork, one under the other. They glide to their new places when the order changes.</summary>
internal sealed class MissionListView : Node
{
    private const float FRAME = 18, EDGE = 10;
    private const float GLIDE_SECONDS = 0.4f;

    private readonly MissionController m_Controller;
    private readonly NoteShape m_Shape;
    private readonly ScrollView m_View = new() { Stretch = new Edges(FRAME) };
    private readonly Node m_List = new() { Anchor = Anchors.Top };
    private readonly List<MissionListItemView> m_Notes = [];

    public MissionListView(MissionController controller, NoteShape shape, Vector2 size)
    {
        (m_Controller, m_Shape, Size) = (controller, shape, size);
        m_View.Content.Add(m_List);
        Add(new Frame("ui/frame_cork") { Stretch = 0 });
        Add(m_View);
        Add(new Shade("#C08A5600", "#C08A56FF") { Anchor = Anchors.Bottom, Sides = (FRAME, FRAME), Y = FRAME, Height = 46 });
        if (controller.Missions.Count == 0) Add(new Loader());
    }

    public MissionListItemView? Find(Mission mission) => m_Notes.Find(note => note.Mission == mission);

    /// <summary>Hangs up the notes of a list that has just come.</summary>
    public void Fill()
    {
        foreach (var note in m_Notes) note.Destroy();
        m_Notes.Clear();
        foreach (var mission in m_Controller.Missions)
        {
            var note = new MissionListItemView(mission, m_Shape) { Anchor = Anchors.Top, Y = PlaceOf(m_Notes.Count) };
            m_Notes.Add(note);
            m_List.Add(note);
        }
        m_List.Size = new Vector2(Size.X - 2 * FRAME, EDGE - PlaceOf(m_Notes.Count));
        m_View.Offset = Vector2.Zero;
        ShowStates();
    }

    /// <summary>They come from above, one after the other.</summary>
    public void HangUp()
    {
        for (var i = 0; i < m_Notes.Count; i++)
        {
            var (note, alpha) = (m_Notes[i], m_Notes[i].Alpha);
            (note.Y, note.Alpha) = (PlaceOf(i) + 24, 0);
            note.TweenY(PlaceOf(i), 0.25f, Ease.OutBack).Delay(0.04f * i);
            note.TweenAlpha(alpha, 0.1f).Delay(0.04f * i);
        }
    }

    public void ReOrderList()
    {
        ShowStates();
        for (var i = 0; i < m_Controller.Missions.Count; i++)
            if (Find(m_Controller.Missions[i]) is { } note && note.Y != PlaceOf(i)) note.TweenY(PlaceOf(i), GLIDE_SECONDS, Ease.InOutQuad).Replacing();
    }

    private void ShowStates()
    {
        var first = m_Controller.Missions.FirstOrDefault(static mission => mission.IsClaimable);
        foreach (var note in m_Notes) note.Show(note.Mission == first);
    }

    private float PlaceOf(int row) => -EDGE - row * (m_Shape.Size.Y + m_Shape.Spacing);
}
