using Quillfern.Cards;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <param name="Text">The beginning of the text keys for the title and the message.</param>
public sealed record TutorialBalloonParams(string Text)
{
    /// <summary>What is lit. If null, everything is dark, and only the words matter.</summary>
    public LessonPlace? Target { get; init; }

    /// <summary>Whether the player can close the balloon with a press. Otherwise only what is lit can be pressed.</summary>
    public bool Closable { get; init; } = true;

    /// <summary>Whether Mr Halvestra appears beside the balloon.</summary>
    public bool ShowMrHalvestra { get; init; }

    /// <summary>The hand that the player hopes for. The balloon says how likely it is. Null for none.</summary>
    public HandCategory? Hope { get; init; }

    public Text Title => Engine.Ui.Text.Key(Text + "TITLE");
    public Text Message => Engine.Ui.Text.Key(Text + "MESSAGE");
}
