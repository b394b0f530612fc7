using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Localisation;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Menu;

/// <summary>Lists the languages that the game speaks. The choice holds when it is confirmed.</summary>
public sealed class LanguageSelectPopup : BasePopup
{
    private const float WIDTH = 640;

    private readonly Dictionary<string, Node> m_Marks = [];
    private string m_SelectedLanguage = "";

    protected override Node Build()
    {
        m_Marks.Clear();
        var list = new Column { Padding = new Edges(16), Spacing = 8 };
        foreach (var language in LanguageManager.Instance.OfferedLanguages) list.Add(MakeItem(language));
        Mark(LanguageManager.Instance.CurrentLanguage);
        return new PopupPanel(Text.Key("LANGUAGE"), Hide)
        {
            Size = new Vector2(800, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(0, 88, 0, 56),
                    Spacing = 32,
                    Content =
                    {
                        ListWell.Around(list, WIDTH, 560),
                        new Button("ui/btn_orange", Text.Key("SELECT"), Confirm, 42) { Size = new Vector2(420, 112) },
                    },
                },
            },
        };
    }

    protected override void OnAppeared()
    {
        if (m_Marks.GetValueOrDefault(m_SelectedLanguage)?.Parent is { } line) ListWell.BringIntoSight(line);
    }

    private Node MakeItem(string language)
    {
        var mark = m_Marks[language] = new Image("icons/check", 44) { Anchor = Anchors.Right, X = -28, Tint = "#6FD08C" };
        return new Sheet(() => Mark(language))
        {
            Name = language,
            Size = new Vector2(WIDTH - 76, 84),
            Content = { new Label(Text.Key(language.ToUpperInvariant()), TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 32 }, mark },
        };
    }

    private void Mark(string language)
    {
        m_SelectedLanguage = language;
        foreach (var (other, mark) in m_Marks) mark.Active = other == language;
    }

    private void Confirm()
    {
        if (m_SelectedLanguage != LanguageManager.Instance.CurrentLanguage) LanguageManager.Instance.UpdateLanguage(m_SelectedLanguage);
        Hide();
    }
}
