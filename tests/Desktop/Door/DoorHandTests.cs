using System.Numerics;
using System.Text.Json;
using Quillfern.Desktop.Door;
using Quillfern.Desktop.Tests.Support;
using Quillfern.Engine;
using Quillfern.Engine.Ui;

namespace Quillfern.Desktop.Tests.Door;

public sealed class DoorHandTests
{
    [DrawnTheory]
    [InlineData("""{"name":"Open"}""", null)]
    [InlineData("""{"text":"free"}""", null)]
    [InlineData("""{"in":"Right","text":"Twice"}""", null)]
    [InlineData("""{"name":"Nowhere"}""", 404)]
    [InlineData("""{"name":"Hidden"}""", 404)]
    [InlineData("""{"name":"Off"}""", 409)]
    [InlineData("""{"name":"Under"}""", 409)]
    public void Clicks_reach_what_a_player_could_press_and_nothing_else(string where, int? refused) => OneWindow.With((window, stage) =>
    {
        var pressed = 0;
        void Press() => pressed++;
        stage.Root.Add(new Node
        {
            Stretch = 0,
            Content =
            {
                Button("Open", "Free", new Vector2(-700, 0), Press),
                Button("Off", "Not now", new Vector2(-400, 0), Fail, static button => button.Interactable = false),
                Button("Hidden", "Hidden", new Vector2(-100, 0), Fail, static button => button.Alpha = 0),
                Button("Under", "Under", new Vector2(200, 0), Fail),
                new Blocker { AnchorMin = new(0.5f), AnchorMax = new(0.5f), Size = new(250, 250), Position = new Vector2(200, 0) },
                new Node { Name = "Left", Content = { Button("One", "Twice", new Vector2(500, 200), Fail) } },
                new Node { Name = "Right", Content = { Button("Two", "Twice", new Vector2(500, -200), Press) } },
            },
        });
        window.Play(stage);

        var frames = new FrameQueue();
        var click = frames.Do(() => new DoorHand(stage, frames).Click(JsonDocument.Parse(where).RootElement));
        for (var i = 0; i < 100; i++)
        {
            frames.Run();
            window.Window.View.Frame(stage, 1 / 60f, seen: false);
        }

        var status = (Record.Exception(() => click.WaitAsync(TimeSpan.FromSeconds(60)).GetAwaiter().GetResult()) as DoorRefusal)?.Status;
        Assert.Equal(refused, status);
        Assert.Equal(refused is null ? 1 : 0, pressed);
    });

    private static void Fail() => Assert.Fail("This can't be pressed by a player.");

    private static Button Button(string name, string text, Vector2 place, Action press, Action<Button>? change = null)
    {
        var button = new Button("ui/btn_blue", text, press) { Name = name, Position = place, Size = new Vector2(220, 100) };
        change?.Invoke(button);
        return button;
    }
}
