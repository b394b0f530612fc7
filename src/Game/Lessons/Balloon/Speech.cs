using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.Balloon;

/// <summary>A balloon with a title and a few words by Mr Halvestra.</summary>
internal sealed class Speech : Node
{
    private const float WIDTH = 620, CHANCES = 58;

    /// <param name="chances">How likely the hand is that the player hopes for, from 0 to 1. Null if there is none.</param>
    public Speech(TutorialBalloonParams said, double? chances)
    {
        var words = new Label(said.Message, TextLook.Read, 27) { Pivot = Anchors.TopLeft, Wraps = true, LineHeight = 1.38f, MaxWidth = WIDTH - 80 };
        var below = said.Closable ? 66 : 34;
        var height = 92 + words.PreferredSize.Y + (chances is null ? 0 : CHANCES) + below;
        Size = new Vector2(WIDTH, height);
        Add(new Frame("ui/balloon") { Size = Size });
        // If Mr Halvestra stands beside the balloon, the balloon doesn't show his head as well.
        if (said.ShowMrHalvestra) Add(new Image("ui/balloon_tail", 60) { Position = new Vector2(-12 - WIDTH / 2, -20), Rotation = -90 });
        else Add(new Image("characters/host_head", 150) { Position = new Vector2(6 - WIDTH / 2, height / 2 - 16) });
        var left = said.ShowMrHalvestra ? 40 : 92;
        Add(new Label(said.Title, TextLook.DarkBold, 36)
        {
            Name = "Title",
            Pivot = Anchors.Left,
            Position = new Vector2(left - WIDTH / 2, height / 2 - 48),
            MaxWidth = WIDTH - left - 38,
        });
        words.Position = new Vector2(40 - WIDTH / 2, height / 2 - 92);
        Add(words);
        if (chances is { } part) Add(Chances(part, below + CHANCES / 2 - 8 - height / 2));
        if (said.Closable)
            Add(new Label(Text.Key("TAP_TO_GO_ON"), TextLook.Faint, 22) { Pivot = Anchors.Right, Position = new Vector2(WIDTH / 2 - 32, 32 - height / 2) });
    }

    private static Node Chances(double part, float y)
    {
        var percent = (int)Math.Round(part * 100);
        var bar = new ProgressBar(230, 26) { X = 56, ShowsText = false };
        bar.SetProgress(0, percent, 100, delay: 0.5f);
        return new Node
        {
            Y = y,
            Content =
            {
                new Label(Text.Key("YOUR_CHANCES"), TextLook.DarkBold, 25) { Pivot = Anchors.Left, X = 40 - WIDTH / 2, MaxWidth = 200 },
                bar,
                new Label(Amounts.Percent(percent), TextLook.DarkBold, 28)
                { Name = "Chances", Pivot = Anchors.Right, X = WIDTH / 2 - 40 },
            },
        };
    }
}
