using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>Chips that wait for the player somewhere and cost him nothing.</summary>
/// <param name="ButtonText">What the button says that leads there.</param>
public sealed record Handout(Text ButtonText, long Chips, Action Go)
{
    /// <summary>The most that the player can have now; null for nothing.</summary>
    public static Handout? Best => Features.Bring(static feature => feature.ForTheBroke).MaxBy(static handout => handout.Chips);

    /// <param name="leave">Closes what the player leaves.</param>
    public Button Button(string picture, Action leave) => new(picture, ButtonText, () =>
    {
        leave();
        Go();
    }, 34)
    { Name = "FreeChipsElsewhere", Sub = Text.Key("FREE_X", ("AMOUNT", Amounts.Written(Chips))) };
}
