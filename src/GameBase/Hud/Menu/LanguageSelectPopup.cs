using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Localisation;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Menu;

/// <summary>Lets the player choose the language of the game.</summary>
public sealed class LanguageSelectPopup() : SelectPopup<string>(640)
{
    protected override Text Title => Text.Key("LANGUAGE");
    protected override IEnumerable<string> Choices => LanguageManager.Instance.OfferedLanguages;
    protected override string Chosen => LanguageManager.Instance.CurrentLanguage;

    protected override (string Name, float Height, IEnumerable<Node> Content) Describe(string language) =>
        (language, 84, [new Label(Text.Key(language.ToUpperInvariant()), TextLook.DarkBold, 30) { Anchor = Anchors.Left, X = 32 }]);

    protected override void Choose(string language)
    {
        if (language != Chosen) LanguageManager.Instance.UpdateLanguage(language);
    }
}
