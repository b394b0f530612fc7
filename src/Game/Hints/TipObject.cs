using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hints;

/// <summary>A text that Mr Halvestra says, with his position, a gift and the answers.</summary>
public sealed record TipObject(TipId Id, Text Message) : FleetingArguments, IPopupArguments<TipPopup>
{
    public Text Title { get; init; }

    /// <summary>The animation that Mr Halvestra plays while he speaks.</summary>
    public string Animation { get; init; } = "explain";

    /// <summary>What Mr Halvestra wears. Null for his usual clothes.</summary>
    public string? Outfit { get; init; }

    /// <summary>Whether Mr Halvestra stands at the bottom, because he is talking about something in the middle of the screen.</summary>
    public bool IsBelow { get; init; }

    /// <summary>Whether Mr Halvestra leaves the lower left corner free, because he is talking about something there.</summary>
    public bool StepsAside { get; init; }

    /// <summary>Whether the text needs a taller balloon than usual.</summary>
    public bool IsLong { get; init; }

    /// <summary>A reward that Mr Halvestra hands over with these words. The player already owns it. Null for none.</summary>
    public Reward? Gift { get; init; }

    /// <summary>
    /// The first answer. If it is null, a press anywhere ends the tip. Otherwise the player must press an answer, unless
    /// <see cref="EndsByPress"/> is set.
    /// </summary>
    public TipAnswer? FirstButton { get; init; }

    /// <summary>The second answer. Null if there is only one.</summary>
    public TipAnswer? SecondButton { get; init; }

    /// <summary>
    /// Whether a press beside the answers also ends the tip. Used for answers such as "OK", when Mr Halvestra hasn't asked a question.
    /// </summary>
    public bool EndsByPress { get; init; }

    /// <summary>
    /// The popup that the tip explains. If the popup closes before the tip has been read, the tip closes, too, and is shown another time.
    /// Null if the tip isn't about a popup.
    /// </summary>
    public BasePopup? Window { get; init; }

    protected override bool IsPointless => base.IsPointless || Window is { IsOpen: false };

    /// <summary>Whether Escape leaves the tip open. Otherwise, Escape closes it, and the player hears it another time.</summary>
    public bool Stays { get; init; }

    /// <summary>Called when Mr Halvestra begins to speak.</summary>
    public Action? Begun { get; init; }
}

public sealed record TipAnswer(Text Text, Action Action);
