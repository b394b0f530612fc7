using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>The missions of a list, as notes that are pinned to cork. The notes glide to their new places when the order changes.</summary>
internal sealed class MissionListView : Node, IUpdate, IKeepsState
{
    private const float FRAME = 18, EDGE = 10;
    private const float GLIDE_SECONDS = 0.4f;

    private readonly MissionController m_Controller;
    private readonly NoteShape m_Shape;
    private readonly ScrollView m_View = new() { Stretch = new Edges(FRAME) };
    private readonly Node m_List = new() { Anchor = Anchors.Top };
    private readonly Shade m_Shade = new("#C08A5600", "#C08A56FF") { Anchor = Anchors.Bottom, Sides = (FRAME, FRAME), Y = FRAME, Height = 46 };
    private readonly Loader m_Loader = new();
    private readonly MissionsEnd? m_End;
    private readonly List<MissionListItemView> m_Notes = [];

    /// <summary>The pause in which notes that glide to other places ignore presses, since these were meant for what was there before.</summary>
    private readonly Haste m_Gliding = new() { IsFixed = true };

    /// <summary>Waits after a claim until the pointer has left the list. Null before the first claim.</summary>
    private Routine? m_CloseUp;

    /// <param name="next">
    /// Says when new missions come. The list shows this text when all missions have been claimed. Empty for lists that show no such text.
    /// </param>
    public MissionListView(MissionController controller, NoteShape shape, Vector2 size, Text next = default)
    {
        (m_Controller, m_Shape, Size, Haste) = (controller, shape, size, m_Gliding);
        m_View.Content.Add(m_List);
        Add(new Frame("ui/frame_cork") { Stretch = 0 });
        Add(m_View);
        Add(m_Shade);
        Add(m_Loader);
        if (next.IsEmpty) return;
        Add(m_End = new MissionsEnd(Math.Min(860, size.X - 76)) { Stretch = 0, Active = false });
        m_End.Show(Text.Key("ALL_MISSIONS_DONE"), next);
    }

    /// <inheritdoc cref="MissionListItemView.TablesAsked"/>
    public event Action<MissionListItemView>? TablesAsked;

    /// <summary>A shade at the lower edge shows that the list continues below.</summary>
    public void Update() => m_Shade.Alpha = Math.Clamp((m_View.Range.Y - m_View.Offset.Y) / 20, 0, 1);

    public IReadOnlyList<MissionListItemView> Notes => m_Notes;

    public MissionListItemView? Find(Mission mission) => m_Notes.Find(note => note.Mission == mission);

    /// <summary>Creates the notes of a list that has just been fetched. The player's place in it stays, unless all missions are new.</summary>
    public void Fill()
    {
        MissionListItemView[] before = [.. m_Notes];
        var isNew = true;
        m_Notes.Clear();
        m_Loader.Active = !m_Controller.HasArrived;
        foreach (var mission in m_Controller.Missions)
        {
            var note = new MissionListItemView(m_Controller, mission, m_Shape) { Anchor = Anchors.Top, Position = PlaceOf(m_Notes.Count) };
            note.TablesAsked += asked => TablesAsked.Raise(asked);
            m_Notes.Add(note);
            m_List.Add(note);
            if (Array.Find(before, earlier => earlier.Mission.MissionId == mission.MissionId) is not { } same) continue;
            StateTransfer.Pass(same, note);
            isNew = false;
        }
        foreach (var note in before) note.Destroy();
        m_List.Size = new Vector2(Size.X - 2 * FRAME, EDGE - PlaceOf(m_Notes.Count + m_Shape.Columns - 1).Y - m_Shape.Spacing);
        if (isNew) m_View.Offset = Vector2.Zero;
        ShowStates();
    }

    /// <summary>Takes over the notes of the replaced page until <see cref="Fill"/> exchanges them.</summary>
    void IKeepsState.Succeed(Node before) => m_Notes.AddRange(((MissionListView)before).m_Notes);

    /// <summary>Lets the notes drop in, one after the other.</summary>
    public void HangUp()
    {
        for (var i = 0; i < m_Notes.Count; i++)
        {
            var (note, alpha) = (m_Notes[i], m_Notes[i].Alpha);
            (note.Y, note.Alpha) = (PlaceOf(i).Y + 24, 0);
            note.TweenPosition(PlaceOf(i), 0.25f, Ease.OutBack).Delay(0.04f * i);
            note.TweenAlpha(alpha, 0.1f).Delay(0.04f * i);
        }
    }

    /// <summary>
    /// Shows that a mission has been claimed. The notes stay where they are until the pointer has left the list, since the player may be about to
    /// press the next button.
    /// </summary>
    public void TickOff()
    {
        m_CloseUp?.Stop();
        m_CloseUp = IsEnabled ? this.DelayedAction(MoveNotes, new WaitForPointerToLeave(m_View)) : null;
        ReOrderList();
    }

    public void ReOrderList()
    {
        ShowStates();
        if (m_CloseUp is null or { IsDone: true }) MoveNotes();
    }

    private void MoveNotes()
    {
        for (var i = 0; i < m_Controller.Missions.Count; i++)
        {
            if (Find(m_Controller.Missions[i]) is not { } note || note.Position == PlaceOf(i)) continue;
            note.TweenPosition(PlaceOf(i), GLIDE_SECONDS, Ease.InOutQuad).Replacing();
            if (m_Shape.Play is not null) m_Gliding.Begin(GLIDE_SECONDS);
        }
    }

    private void ShowStates()
    {
        var first = m_Controller.Missions.FirstOrDefault(static mission => mission.IsClaimable);
        foreach (var note in m_Notes) note.Show(note.Mission == first);
        ShowEnd(m_Controller.HasArrived && m_Controller.Missions.All(static mission => mission.IsClaimed));
    }

    /// <summary>Shows or hides the message that all missions are done. The message appears after the last note has got its tick.</summary>
    private void ShowEnd(bool isDone)
    {
        if (m_End is null || m_End.Active == isDone) return;
        (m_End.Active, m_End.Alpha) = (isDone, 0);
        m_End.TweenAlpha(1, GLIDE_SECONDS).Delay(GLIDE_SECONDS).Replacing();
    }

    private Vector2 PlaceOf(int note)
    {
        var (row, column) = Math.DivRem(note, m_Shape.Columns);
        return new((column - (m_Shape.Columns - 1) / 2f) * (m_Shape.Size.X + m_Shape.Spacing), -EDGE - row * (m_Shape.Size.Y + m_Shape.Spacing));
    }
}
