using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Profiles;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Social;
using Quillfern.GameBase.Ui;
using Quillfern.Server.Villagers;

namespace Quillfern.Game.Tests.Ui;

public sealed class AnswerSignTests : GameTest
{
    /// <summary>The buttons in a player's profile have no spinner of their own while they wait for the server's answer.</summary>
    [Fact]
    public void A_waiting_sign_is_shown_from_a_press_until_its_answer()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Until(static () => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
        PopupManager.Instance.Show(new PlayerToSee(Villager.All[0].Id));
        Until(() => Reachable("MainTool") is not null && !IsWaitingShown, "the profile", 20);
        Server.Switch("""{"switch":"hold","path":"notification/send-friend-request","times":1}""");
        Click("MainTool");
        Until(() => IsWaitingShown, "the sign", 5);
        Server.Switch("""{"switch":"release","path":"notification/send-friend-request"}""");
        Until(() => Shows("You have knocked") && !IsWaitingShown, "the answer", 10);
        Click("OkButton");

        Server.Switch("""{"switch":"hold","path":"user/mute","times":1}""");
        Click("muteButton");
        Click("YesButton");
        Until(() => IsWaitingShown, "the sign", 5);
        Server.Switch("""{"switch":"release","path":"user/mute"}""");
        Until(() => Shows("Unmute") && !IsWaitingShown, "the silence", 10);
    }

    /// <summary>The roll button has a spinner of its own, but slides out of the window while the dice are requested.</summary>
    [Fact]
    public void A_waiting_sign_takes_the_place_of_a_button_that_has_left_the_window()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Server.Switch("""{"switch":"hold","path":"boardwalk/throw-dice","times":1}""");
        Click("BoardButton");
        Click("RollButton");
        Wait(1.5f);
        Assert.True(IsWaitingShown);
        Server.Switch("""{"switch":"release","path":"boardwalk/throw-dice"}""");
        Until(() => !IsWaitingShown, "the answer", 10);
    }

    [Fact]
    public void A_waiting_sign_does_not_stay_on_the_table_when_the_players_turn_has_closed_what_they_pressed()
    {
        StartGame();
        SignIn();
        PutNewsAway();
        Until(static () => SocialLayerManager.Instance.IsUserConnectedToZone, "the line", 20);
        var table = new TableInSight();
        PopupManager.Instance.TableOnScreen = table;
        PopupManager.Instance.Show(new PlayerToSee(Villager.All[0].Id));
        Until(() => Reachable("MainTool") is not null && !IsWaitingShown, "the profile", 20);
        Server.Switch("""{"switch":"hold","path":"notification/send-friend-request","times":1}""");
        Click("MainTool");
        Until(() => IsWaitingShown, "the sign", 5);
        table.WaitsForPlayer = true;
        PopupManager.Instance.UncoverTable();
        Wait(1);
        Assert.False(IsWaitingShown);
        Server.Switch("""{"switch":"release","path":"notification/send-friend-request"}""");
    }

    /// <summary>The second press does nothing, since the button is still waiting, or hits another one, which needs no answer.</summary>
    [Theory]
    [InlineData("First", -300)]
    [InlineData("Second", -300)]
    [InlineData("Third", 300)]
    public void A_waiting_sign_stays_where_its_answer_is_awaited_until_another_button_waits(string second, float place)
    {
        _ = PopupManager.Instance;
        var answer = new TaskCompletionSource();
        Stage.Root.Add(
            new Button("ui/btn_blue", "", () => ExternalCommunicationEvents.OnAsked.Raise(answer.Task)) { Name = "First", X = -300 },
            new Button("ui/btn_blue", "", static () => { }) { Name = "Second" },
            new Button("ui/btn_blue", "", () => ExternalCommunicationEvents.OnAsked.Raise(answer.Task)) { Name = "Third", X = 300 });
        Step();
        Click("First");
        Wait(1);
        Assert.True(IsWaitingShown);
        Click(second);
        Wait(1);
        Assert.Equal(place, Stage.Root.Find<Loader>().Single(static loader => loader.IsActiveInTree).WorldPosition.X);
        answer.SetResult();
        Wait(0.5f);
        Assert.False(IsWaitingShown);
    }

    private bool IsWaitingShown => Stage.Root.Find<Loader>().Any(static loader => loader.IsActiveInTree && IsSeen(loader));

    private static bool IsSeen(Node node) => node.IsInSight && (node.Parent is null || IsSeen(node.Parent));
}
