using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Editions;

/// <summary>Lets the player choose the board's place and language.</summary>
public sealed class BoardSelectPopup() : SelectPopup<BoardEdition>(760)
{
    protected override Text Title => Text.Key("BOARD_PLACE");
    protected override IEnumerable<BoardEdition> Choices => Board?.Editions ?? [];
    protected override BoardEdition? Chosen => Board?.Edition;

    private static BoardwalkData? Board => BoardwalkManager.Instance.BoardwalkData;

    protected override (string Name, float Height, IEnumerable<Node> Content) Describe(BoardEdition edition) => (edition.Language.LanguageLabel, 156,
    [
        new Image(edition.ButtonPicture, 280) { Anchor = Anchors.Left, X = 14 },
        new Label(edition.Name, TextLook.DarkBold, 36)
        { Anchor = Anchors.Left, Position = new Vector2(310, edition.Language.LanguageName.Length > 0 ? 20 : 0), MaxWidth = 280 },
        new Label(edition.Language.LanguageName, TextLook.Faint, 24) { Anchor = Anchors.Left, Position = new Vector2(310, -24), MaxWidth = 280 },
    ]);

    protected override void Choose(BoardEdition edition) => _ = BoardwalkManager.Instance.SetLocalization(edition);
}
