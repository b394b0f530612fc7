using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hints;

/// <summary>A text that Mr Halvestra says, with his position, a gift and the answers.</summary>
public sealed record TipObject(TipId Id, Text Message) : FleetingArguments, IPopupArguments<TipPopup>
{
    public bool IsHiddenInTurns => !IsAsked;

    /// <summary>Whether the player has asked for the explanation. It then appears even during their turn at a table.</summary>
    public bool IsAsked { get; init; }

    public Text Title { get; init; }

    /// <summary>The animation that Mr Halvestra plays while he speaks.</summary>
    public string Animation { get; init; } = "explain";

    /// <summary>What Mr Halvestra wears. Null for his usual clothes.</summary>
    public string? Outfit { get; init; }

    /// <summary>Where Mr Halvestra stands, so that he doesn't cover what he is talking about.</summary>
    public HostPlace Place { get; init; }

    /// <summary>Whether Mr Halvestra is talking about something on the screen, which then stays bright.</summary>
    public bool ShowsSomething => Place is HostPlace.Below or HostPlace.Under or HostPlace.Across or HostPlace.BesidePanel;

    /// <summary>
    /// The name of the button that Mr Halvestra asks the player to press. A press on it ends the tip and presses the button, too. Null if the
    /// tip names none.
    /// </summary>
    public string? Button { get; init; }

    /// <summary>Whether the text needs a taller balloon than usual.</summary>
    public bool IsLong { get; init; }

    /// <summary>A reward that Mr Halvestra hands over with these words. The player already owns it. Null for none.</summary>
    public Reward? Gift { get; init; }

    /// <summary>
    /// The first answer. If it is null, a press anywhere ends the tip. Otherwise the player must press an answer, unless
    /// <see cref="EndsByPress"/> is set.
    /// </summary>
    public TipAnswer? FirstButton { get; init; }

    /// <summary>The second answer, which changes nothing. Null if there is only one.</summary>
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

    protected internal override bool IsPointless => base.IsPointless || Window is { IsOpen: false };

    /// <summary>Called when Mr Halvestra begins to speak.</summary>
    public Action? Begun { get; init; }
}

/// <summary>The place of Mr Halvestra and his balloon during a tip.</summary>
public enum HostPlace
{
    /// <summary>In front of a dark screen, because he is talking about nothing on it.</summary>
    Front,

    /// <summary>Like <see cref="Front"/>, but beside the lower left corner, which stays free.</summary>
    Aside,

    /// <summary>At the lower edge. The middle of the screen stays free.</summary>
    Below,

    /// <summary>At the lower edge, with a balloon as wide as the screen for longer texts.</summary>
    Under,

    /// <summary>At the left edge, with the balloon across the screen. The lower half of the screen stays free.</summary>
    Across,

    /// <summary>To the right of a panel at the left edge.</summary>
    BesidePanel,
}

public sealed record TipAnswer(Text Text, Action Action);
