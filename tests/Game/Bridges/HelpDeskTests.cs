using Quillfern.Game.Bridges;
using Quillfern.Game.Bridges.Outside;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Tests.Support;

namespace Quillfern.Game.Tests.Bridges;

public sealed class HelpDeskTests : StageTest
{
    [Theory]
    [InlineData(10, "level_0-10")]
    [InlineData(11, "level_11-30")]
    [InlineData(71, "level_71-100")]
    public void The_help_desk_gets_tags_about_the_player_and_opens_articles_by_their_number(int level, string tag)
    {
        UserManager.Instance.Information = new UserInformation { Level = level };
        var desk = new Desk();
        var bridge = new HelpshiftAPIProxy(desk);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, [""]);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, [12]);
        Assert.Empty(desk.Shown);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, ["12"]);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK, []);
        Assert.Equal(["12", "conversation"], desk.Shown);
        Assert.StartsWith(tag, desk.Player["tags"], StringComparison.Ordinal);
        Assert.EndsWith("qf feedback", desk.Player["tags"], StringComparison.Ordinal);
        Assert.Equal("", desk.Player["userId"]);
    }

    private sealed class Desk : IHelpDeskSdk
    {
        public List<string> Shown { get; } = [];
        public IReadOnlyDictionary<string, string> Player { get; private set; } = new Dictionary<string, string>();

        public void Install() { }
        public void Login(string userId) { }
        public void Logout() { }
        public void ShowFaqs(IReadOnlyDictionary<string, string> player) => Record("faqs", player);
        public void ShowSingleFaq(string article, IReadOnlyDictionary<string, string> player) => Record(article, player);
        public void ShowConversation(IReadOnlyDictionary<string, string> player) => Record("conversation", player);

        private void Record(string what, IReadOnlyDictionary<string, string> player)
        {
            Shown.Add(what);
            Player = player;
        }
    }
}
