using Quillfern.GameBase.Core.Localisation;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Missions;
using Quillfern.Server.Missions;

namespace Quillfern.Game.Tests.Missions;

public sealed class MissionTextTests : StageTest
{
    /// <summary>The most letters that fit below the title on the note of a mania, which is the narrowest. Russian ones are wider.</summary>
    private const int LONGEST = 34, LONGEST_IN_RUSSIAN = 29;

    [Fact]
    public void Every_mission_has_a_title_and_a_sentence_that_fits_on_its_note()
    {
        var texts = LocalisationTable.Read(File.ReadAllText(Path.Combine(ArtFolder, "..", "text", "missions.csv")));
        // After so many days and weeks, all missions have had their turn.
        MissionPlan[] plans =
        [
            MissionPlan.Daily, MissionPlan.Weekly,
            .. Enumerable.Range(0, 24).Select(static day => MissionPlan.Of(MissionTypes.DAILY, day, MissionPool.DRAW)),
            .. Enumerable.Range(0, 11).Select(static week => MissionPlan.Of(MissionTypes.WEEKLY, week, MissionPool.DRAW)),
            .. Enumerable.Range(0, 7).Select(static hunt => MissionPlan.Of(MissionTypes.HUNT, hunt)),
            .. Enumerable.Range(0, 7).Select(static mania => MissionPlan.Of(MissionTypes.MANIA, mania)),
        ];
        foreach (var title in plans.SelectMany(static plan => plan.Tasks).Select(static task => task.Title).Distinct())
        {
            foreach (var language in LanguageManager.Instance.OfferedLanguages)
            {
                Assert.True(texts.Has(title, language) && texts.Has(title + "_INFO", language), $"{title} has no text in {language}.");
                var sentence = texts.Find(title + "_INFO", language)!;
                Assert.True(sentence.Length <= (language == "Russian" ? LONGEST_IN_RUSSIAN : LONGEST), $"{sentence} is too long.");
            }
        }
    }
}
