using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Boardwalk.Editions;

/// <summary>Lists where the board can lie. The choice holds when it is confirmed.</summary>
public sealed class BoardSelectPopup : BasePopup
{
    private const float WIDTH = 760;

    private readonly Dictionary<BoardEdition, Node> m_Marks = [];
    private BoardEdition? m_Selected;

    private static BoardwalkData? Board => BoardwalkManager.Instance.BoardwalkData;

    protected override Node Build()
    {
        m_Marks.Clear();
        var list = new Column { Padding = new Edges(16), Spacing = 12 };
        foreach (var edition in Board?.Editions ?? []) list.Add(MakeItem(edition));
        Mark(Board?.Edition);
        return new PopupPanel(Text.Key("BOARD_PLACE"), Hide)
        {
            Size = new Vector2(920, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(0, 88, 0, 56),
                    Spacing = 32,
                    Content =
                    {
                        ListWell.Around(list, WIDTH, 560),
                        new Button("ui/btn_orange", Text.Key("SELECT"), Confirm, 42) { Name = "SelectButton", Size = new Vector2(420, 112) },
                    },
                },
            },
        };
    }

    protected override void OnAppeared()
    {
        if (m_Selected is { } edition && m_Marks[edition].Parent is { } line) ListWell.BringIntoSight(line);
    }

    private Node MakeItem(BoardEdition edition)
    {
        var mark = m_Marks[edition] = new Image("icons/check", 52) { Anchor = Anchors.Right, X = -28, Tint = "#6FD08C" };
        return new Sheet(() => Mark(edition))
        {
            Name = edition.Language.LanguageLabel,
            Size = new Vector2(WIDTH - 76, 156),
            Content =
            {
                new Image(edition.ButtonPicture, 280) { Anchor = Anchors.Left, X = 14 },
                new Label(edition.Name, TextLook.DarkBold, 36) { Anchor = Anchors.Left, Position = new Vector2(310, 20), MaxWidth = 280 },
                new Label(edition.Language.LanguageName, TextLook.Faint, 24) { Anchor = Anchors.Left, Position = new Vector2(310, -24), MaxWidth = 280 },
                mark,
            },
        };
    }

    private void Mark(BoardEdition? edition)
    {
        m_Selected = edition;
        foreach (var (other, mark) in m_Marks) mark.Active = other == edition;
    }

    private void Confirm()
    {
        if (m_Selected is { } edition) _ = BoardwalkManager.Instance.SetLocalization(edition);
        Hide();
    }
}
