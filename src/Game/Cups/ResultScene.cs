using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Cups;

namespace Quillfern.Game.Cups;

/// <summary>
/// The scene on the stage for the player's final place: their face on a block, with a cup for their prize or a cup of tea above it.
/// </summary>
internal sealed class ResultScene : Node
{
    private const float FLOOR = -146;

    /// <summary>The player's portrait.</summary>
    public Node Player { get; private set; } = new();

    public ResultScene(TournamentResultBaseData result)
    {
        if (result.prize == 0) ShowOut();
        else if (result.place == 0) ShowFirst();
        else ShowSecond();
    }

    private void ShowFirst()
    {
        Add(new Image("fx/rays", 900) { Y = 40, Light = true, Alpha = 0.55f });
        Host("host", "cheer", -356, 0.5f);
        Host("robin", "cheer", 352, 0.62f);
        Add(new Image("cups/pedestal_1", 250) { Y = -88 });
        Drop(new Image("lobby/feature_sitngo", 268) { Y = 92 });
        var sparks = Celebration.Sparks(new Vector2(300, 240));
        sparks.Y = 90;
        Add(sparks);
        Face(0, -104, 150);
    }

    private void ShowSecond()
    {
        Add(new Image("fx/rays", 700) { Position = new Vector2(80, 20), Light = true, Alpha = 0.4f });
        Host("host", "welcome", -300, 0.5f);
        Add(new Image("cups/pedestal_2", 264) { Position = new Vector2(80, -104) });
        Drop(new Image("cups/trophy_silver", 270) { Position = new Vector2(80, 67) });
        Face(80, -118, 150);
    }

    private void ShowOut()
    {
        Add(new Image("fx/glow", 700) { Position = new Vector2(110, 10), Light = true, Tint = "#FFD27A80" });
        Host("host", "explain", -190, 0.54f);
        Add(new Image("cups/pedestal_2", 290) { Position = new Vector2(140, -100) });
        Drop(new Image("cups/tea", 262) { Position = new Vector2(140, 70) });
        Face(140, -116, 132);
    }

    private void Host(string who, string does, float x, float scale)
    {
        var host = new Mascot(who, new Vector2(380, 575)) { Position = new Vector2(x, FLOOR), Scale = new Vector2(scale) };
        host.Play(does);
        Add(host);
    }

    private void Drop(Image cup)
    {
        var rest = cup.Y;
        cup.Y += 340;
        cup.TweenY(rest, 0.5f, Ease.OutBack).Delay(0.3f);
        Add(cup);
    }

    private void Face(float x, float y, float size)
    {
        var user = UserManager.Instance.Information;
        Add(Player = new Node
        {
            Position = new Vector2(x, y),
            Content = { new Portrait(user.UserID, user.Avatar, size * 0.745f), new Image("ui/avatar_frame", size) },
        });
    }
}
