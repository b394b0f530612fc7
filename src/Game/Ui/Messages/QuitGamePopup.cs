using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Lifecycle;

namespace Quillfern.Game.Ui;

/// <summary>Asks whether to quit the game.</summary>
public sealed class QuitGamePopup : BasePopup
{
    public override bool IsUrgent => true;

    protected override Node Build() => new PopupPanel(Text.Key("STOP_GAME_TITLE"), Hide)
    {
        Size = new Vector2(920, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 112, 72, 56),
                Spacing = 56,
                Content =
                {
                    new Label(Text.Key("STOP_GAME_MESSAGE"), TextLook.Read, 30),
                    new AnswerRow(Text.Key("STAY"), Hide, Text.Key("QUIT"), ApplicationManager.Instance.QuitGame, ButtonVisual.Red),
                },
            },
        },
    };
}
