using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hints;

/// <summary>One thing that Mr Halvestra says.</summary>
public sealed record TipObject(TipId Id, Text Message) : IPopupArguments<TipPopup>
{
    public Text Title { get; init; }

    /// <summary>What Mr Halvestra does while he speaks.</summary>
    public string Animation { get; init; } = "explain";

    /// <summary>Mr Halvestra stands aside and speaks of what is seen in the middle.</summary>
    public bool IsBelow { get; init; }

    /// <summary>Mr Halvestra talks of what stands in the lower left corner, and leaves it in sight.</summary>
    public bool StepsAside { get; init; }

    /// <summary>Whether the text needs a taller balloon than usual.</summary>
    public bool IsLong { get; init; }

    /// <summary>What Mr Halvestra gives the player with his words. The gift is booked already.</summary>
    public Reward? Gift { get; init; }

    /// <summary>Without this answer a press anywhere goes on; with it one of the two answers does.</summary>
    public TipAnswer? FirstButton { get; init; }

    /// <summary>The second answer, also given by Escape.</summary>
    public TipAnswer? SecondButton { get; init; }

    /// <summary>Its answers ask nothing: a press beside them ends it, too.</summary>
    public bool EndsByPress { get; init; }

    /// <summary>The window of which Mr Halvestra speaks. Without it there is nothing to explain, and he says it another time.</summary>
    public BasePopup? Window { get; init; }

    /// <summary>Called when Mr Halvestra begins to speak.</summary>
    public Action? Begun { get; init; }
}

public sealed record TipAnswer(Text Text, Action Action);
