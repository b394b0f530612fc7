using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;

namespace Quillfern.GameBase.Ui;

/// <summary>Builds a panel with a question above its two answers.</summary>
public static class QuestionPanel
{
    public static PopupPanel Make(Text title, Text message, Action close, AnswerRow answers) => new(title, close)
    {
        Size = new Vector2(920, 0),
        Content =
        {
            new Column
            {
                Padding = new Edges(72, 112, 72, 56),
                Spacing = 56,
                Content = { new Label(message, TextLook.Read, 30) { Name = "Message", Size = new Vector2(760, 0), Wraps = true }, answers },
            },
        },
    };
}
