using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>Free chips or board money, or a free chance to win some, that wait for the player somewhere in the game.</summary>
/// <param name="ButtonText">The text of the button that leads there.</param>
/// <param name="Amount">What the player gets for certain. 0 if they can only win something.</param>
public sealed record Handout(Text ButtonText, long Amount, Action Go)
{
    /// <summary>What the player gets there, written below <see cref="ButtonText"/>.</summary>
    public Text Gift { get; init; } = Text.Key("FREE_X", ("AMOUNT", Amounts.Written(Amount)));

    /// <summary>The handout with the most chips that the player can have now. Null if there is none.</summary>
    public static Handout? Best => Features.Bring(static feature => feature.ForTheBroke).MaxBy(static handout => handout.Amount);

    /// <param name="leave">Closes the popup that contains the button.</param>
    public Button Button(string picture, Action leave) => new(picture, ButtonText, () =>
    {
        leave();
        Go();
    }, 34)
    { Name = "FreeChipsElsewhere", Sub = Gift };
}
