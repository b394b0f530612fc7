using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>Free chips that wait for the player somewhere in the game.</summary>
/// <param name="ButtonText">The text of the button that leads there.</param>
public sealed record Handout(Text ButtonText, long Chips, Action Go)
{
    /// <summary>The handout with the most chips that the player can have now. Null if there is none.</summary>
    public static Handout? Best => Features.Bring(static feature => feature.ForTheBroke).MaxBy(static handout => handout.Chips);

    /// <param name="leave">Closes the popup that contains the button.</param>
    public Button Button(string picture, Action leave) => new(picture, ButtonText, () =>
    {
        leave();
        Go();
    }, 34)
    { Name = "FreeChipsElsewhere", Sub = Text.Key("FREE_X", ("AMOUNT", Amounts.Written(Chips))) };
}
