using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>A green band that slides across the window. It names the numbers rolled, or says that the player rolls again.</summary>
internal sealed class RollBand : Node
{
    private const float SLIDE_SECONDS = 0.33f;
    private const float STAYS = 2.2f, WORDS_STAY = 0.75f;

    private readonly float m_Stays = STAYS;

    public RollBand(IReadOnlyList<int> eyes, string kind, bool isDouble)
    {
        (Y, Alpha) = (286, 0);
        var sum = eyes.Sum().ToString(CultureInfo.InvariantCulture);
        var row = new Row
        {
            Spacing = 20,
            Y = 10,
            Content = { new Label(Text.Key(isDouble ? "DOUBLE_ROLLED" : "YOU_ROLLED", ("AMOUNT", sum)), TextLook.Title, 54) { MaxWidth = 460 } },
        };
        foreach (var value in eyes) row.Add(new Image($"dice/{kind}_{value}", 78));
        Add(new Frame("fx/banner") { Size = new Vector2(880, 168), Y = 4 });
        Add(row);
    }

    /// <summary>Creates a band without numbers. It leaves before the next result appears.</summary>
    public RollBand(Text words)
    {
        (Y, Alpha, m_Stays) = (286, 0, WORDS_STAY);
        Add(new Frame("fx/banner") { Size = new Vector2(880, 168), Y = 4 });
        Add(new Label(words, TextLook.Title, 54) { Y = 10, MaxWidth = 660 });
    }

    public void Play()
    {
        X = -900;
        this.TweenAlpha(1, SLIDE_SECONDS / 2, Ease.Linear);
        this.TweenX(0, SLIDE_SECONDS, Ease.OutCirc);
        this.TweenAlpha(0, SLIDE_SECONDS / 2, Ease.Linear).Delay(m_Stays + SLIDE_SECONDS / 2);
        this.TweenX(900, SLIDE_SECONDS, Ease.InCirc).Delay(m_Stays).OnComplete(Destroy);
    }

    /// <summary>Hides the band early to make room for a win.</summary>
    public void GiveWay()
    {
        if (!IsDestroyed) this.TweenAlpha(0, SLIDE_SECONDS / 2, Ease.Linear).Replacing();
    }
}
