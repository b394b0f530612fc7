using Quillfern.Engine;
using Quillfern.GameBase.Hud.Places;

namespace Quillfern.Game.Notices;

/// <summary>Raises the flag of the letter box when there are new letters or gifts, and shows the number of gifts.</summary>
internal sealed class LetterBoxCaller : Component
{
    protected override void OnEnable()
    {
        Hear(LetterBox.Instance.Changed, Count);
        Count();
    }

    private void Count()
    {
        if (Node is not LetterBoxButton box) return;
        var gifts = LetterBox.Instance.Letters.Count(static letter => letter.Gift is not null);
        (box.Waiting, box.HasNews) = (gifts, gifts > 0 || LetterBox.Instance.NewLetters > 0);
    }
}
