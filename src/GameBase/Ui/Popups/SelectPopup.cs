using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>A list in which the player marks one line. The choice takes effect when the player confirms it.</summary>
/// <param name="width">The width of the list.</param>
public abstract class SelectPopup<T>(float width) : BasePopup where T : class
{
    private const float BESIDE_LIST = 160, BESIDE_LINE = 76;

    private readonly Dictionary<T, Image> m_Marks = [];
    private ListWell? m_List;
    private T? m_Marked;

    protected abstract Text Title { get; }
    protected abstract IEnumerable<T> Choices { get; }

    /// <summary>The current choice. Null for none.</summary>
    protected abstract T? Chosen { get; }

    protected abstract void Choose(T choice);

    /// <summary>Returns the content of the line for a choice, its height, and the name of its node.</summary>
    protected abstract (string Name, float Height, IEnumerable<Node> Content) Describe(T choice);

    protected override Node Build()
    {
        m_Marks.Clear();
        m_List = new ListWell(width, 560);
        foreach (var choice in Choices) m_List.Content.Add(MakeLine(choice));
        Mark(IsRedrawn ? m_Marked : Chosen);
        return new PopupPanel(Title, Hide)
        {
            Size = new Vector2(width + BESIDE_LIST, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(0, 88, 0, 56),
                    Spacing = 32,
                    Content =
                    {
                        m_List,
                        new Button("ui/btn_orange", Text.Key("SELECT"), Confirm, 42) { Name = "SelectButton", Size = new Vector2(420, 112) },
                    },
                },
            },
        };
    }

    protected override void OnAppeared()
    {
        if (m_Marked is { } marked && m_Marks.GetValueOrDefault(marked)?.Parent is { } line) m_List?.BringIntoSight(line);
    }

    private Sheet MakeLine(T choice)
    {
        var (name, height, content) = Describe(choice);
        var line = new Sheet(() => Mark(choice)) { Name = name, Size = new Vector2(width - BESIDE_LINE, height) };
        line.Add([.. content]);
        line.Add(m_Marks[choice] = new Image("icons/check", 48) { Anchor = Anchors.Right, X = -28, Tint = "#6FD08C" });
        return line;
    }

    private void Mark(T? choice)
    {
        m_Marked = choice;
        foreach (var (other, mark) in m_Marks)
        {
            mark.Active = other.Equals(choice);
            if (mark.Parent is Sheet line) line.IsSilent = mark.Active;
        }
    }

    private void Confirm()
    {
        if (m_Marked is { } choice) Choose(choice);
        Hide();
    }
}
