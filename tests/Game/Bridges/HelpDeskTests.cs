/*
 * Drives HelpshiftAPIProxy directly with reported actions, without starting the game, and checks
 * what it hands to a recording help desk. The player's details come from global state, namely
 * UserManager, Session, EmailAccountManager and ApplicationManager, so each test sets what it
 * needs before it reports an action. Desk keeps the last player details it was given, and each
 * later call replaces them.
 */
using Quillfern.Game.Bridges.Outside;
using Quillfern.Game.Members;
using Quillfern.GameBase;
using Quillfern.GameBase.Bridges;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Lifecycle;
using Quillfern.GameBase.Core.Player;

namespace Quillfern.Game.Tests.Bridges;

public sealed class HelpDeskTests : StageTest
{
    /// <summary>
    /// The levels lie on the edges of their ranges: 10 is the last of 0-10, 11 the first of 11-30
    /// and 71 the first of 71-100.
    /// </summary>
    [Theory]
    [InlineData(10, "level_0-10")]
    [InlineData(11, "level_11-30")]
    [InlineData(71, "level_71-100")]
    public void The_help_desk_gets_tags_about_the_player_and_opens_articles_by_their_number(int level, string tag)
    {
        UserManager.Instance.Information = new UserInformation { Level = level };
        var desk = new Desk();
        var bridge = new HelpshiftAPIProxy(desk, static () => EmailAccountManager.StoredAddress);
        // An empty text and the int 12 open nothing; only the text "12" counts as an article
        // number.
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, [""]);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, [12]);
        Assert.Empty(desk.Shown);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_PARTICULAR_FAQ, ["12"]);
        bridge.ReportAction(APIActionList.HELPSHIFT_SHOW_GIVE_FEEDBACK, []);
        Assert.Equal(["12", "conversation"], desk.Shown);
        // Four actions were reported, but the token is registered only twice, as often as a page
        // was shown.
        Assert.Equal(2, desk.Tokens);
        Assert.StartsWith($"{tag}, segment - 0, Version ", desk.Player["tags"], StringComparison.Ordinal);
        // The feedback action came last, so its tag ends the details that Desk now holds.
        Assert.EndsWith("qf feedback", desk.Player["tags"], StringComparison.Ordinal);
        // No UserID was set above, and the desk gets an empty text for it rather than a zero.
        Assert.Equal("", desk.Player["userId"]);
    }

    [Fact]
    public void The_help_desk_learns_who_has_logged_in_and_the_address_of_players_with_an_email_account()
    {
        ApplicationManager.Instance.Config = new BaseConfig { EnvironmentType = EnvironmentType.Live };
        UserManager.Instance.Information = new UserInformation { UserID = 1001 };
        UserManager.Instance.DeviceID = "device";
        // The stored text is an address and a secret joined by a colon; the desk may see only the
        // part before the colon.
        EmailAccountManager.Remember("ada@example.org:secret word");
        Session.Instance.LoginType = LoginType.Email;
        var desk = new Desk();
        var bridge = new HelpshiftAPIProxy(desk, static () => EmailAccountManager.StoredAddress);
        bridge.ReportAction(APIActionList.USER_LOGGED_IN, []);
        // The values are compared in sequence, so the order in which the bridge adds its entries
        // matters too.
        Assert.Equal(["1001", "ada@example.org", "device"], desk.Player.Values);
        // The address is still remembered, but a guest login must send an empty one.
        Session.Instance.LoginType = LoginType.Guest;
        bridge.ReportAction(APIActionList.USER_LOGGED_IN, []);
        Assert.Equal("", desk.Player["userEmail"]);
    }

    private sealed class Desk : IHelpDeskSdk
    {
        public List<string> Shown { get; } = [];
        public IReadOnlyDictionary<string, string> Player { get; private set; } = new Dictionary<string, string>();

        public int Tokens { get; private set; }

        public void Install() { }
        /// <summary>
        /// A code such as "en" passes, while "en-US" would fail the test.
        /// </summary>
        public void SetLanguage(string code) => Assert.Equal(2, code.Length);
        public void Login(IReadOnlyDictionary<string, string> player) => Player = player;
        public void Logout() { }
        public void RegisterPushToken(string token) => Tokens++;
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
