/*
 * Checks the grouped values, which are stored as text under the group's name and limited to ten
 * for each group, and the reset that clears the settings of players when saving has failed.
 */
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Tests.Core;

public sealed class GroupedPlayerPrefsTests : StageTest
{
    [Fact]
    public void A_group_keeps_the_last_ten_values_and_finds_the_oldest_of_a_key()
    {
        // The eleventh value pushes out the oldest, k1, and leaves 2 to 11.
        for (var i = 1; i <= 11; i++) GroupedPlayerPrefs.SaveData("numbers", $"k{i}", i);
        Assert.Equal(Enumerable.Range(2, 10), GroupedPlayerPrefs.GetData<int>("numbers").Select(static value => value.Value));

        // A key may occur twice: k11 now holds 11 and 12, and GetValue returns the older one.
        // Value 2 has dropped out, so removing both entries of k11 leaves 3 to 10, which are
        // eight.
        GroupedPlayerPrefs.SaveData("numbers", "k11", 12);
        Assert.Equal((11, 0), (GroupedPlayerPrefs.GetValue<int>("numbers", "k11"), GroupedPlayerPrefs.GetValue<int>("numbers", "k1")));
        GroupedPlayerPrefs.RemoveKey<int>("numbers", "k11");
        Assert.False(GroupedPlayerPrefs.ValueExists<int>("numbers", "k11"));
        Assert.Equal(8, GroupedPlayerPrefs.GetData<int>("numbers").Count);

        GroupedPlayerPrefs.SaveData("texts", "a", "Ä \"b\"");
        Assert.Equal(("Ä \"b\"", ""), (GroupedPlayerPrefs.GetValue<string>("texts", "a"), GroupedPlayerPrefs.GetValue<string>("texts", "b")));
        // Text that can't be parsed counts as an empty group and does not throw.
        SaveAndLoadProxy.Instance.Plain.Set("texts", "[{");
        Assert.Empty(GroupedPlayerPrefs.GetData<string>("texts"));
    }

    [Fact]
    public void A_reset_deletes_settings_of_players_but_keeps_those_of_the_device()
    {
        var store = SaveAndLoadProxy.Instance.Plain;
        store.Set("Language", "Dutch");
        store.Set("AccountSet", 1);
        store.Set("AccountSet_1001", 1);
        // The value set in the callback survives, so the callback has to run after the deletion.
        // The key with a player's number goes, while the same name without it stays.
        PlayerprefsReseter.HandlePlayerprefsSavingFailed(() => store.Set("done", 1));
        Assert.Equal(("Dutch", 1, 0, 1), (store.Get("Language", ""), store.Get("AccountSet", 0), store.Get("AccountSet_1001", 0), store.Get("done", 0)));
    }
}
