using Quillfern.Cards;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <param name="Text">What the keys of title and message begin with.</param>
public sealed record TutorialBalloonParams(string Text)
{
    /// <summary>What is lit. Without it all is dark, and only the words matter.</summary>
    public LessonPlace? Target { get; init; }

    /// <summary>A press anywhere goes on. Else only what is lit can be pressed.</summary>
    public bool Closable { get; init; } = true;

    /// <summary>Mr Halvestra comes himself.</summary>
    public bool ShowMrHalvestra { get; init; }

    /// <summary>The hand that the player hopes for. He is told how likely it is.</summary>
    public HandCategory? Hope { get; init; }

    public Text Title => Engine.Ui.Text.Key(Text + "TITLE");
    public Text Message => Engine.Ui.Text.Key(Text + "MESSAGE");
}
