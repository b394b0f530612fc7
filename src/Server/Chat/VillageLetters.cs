using Quillfern.Protocol.Items;
using Quillfern.Server.Core;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Chat;

/// <summary>
/// Lets villagers answer what their friends write: after some seconds if the villager is in the village, otherwise when they come back
/// there. What is stored shows which lines still wait for an answer, so a restart neither loses nor repeats one.
/// </summary>
internal sealed class VillageLetters(Services services, SocialFeature social, PrivateTalk talk, PrivateChatStore store, ChatRules rules, MuteStore mutes)
{
    /// <summary>The shortest time between two answers of a villager to the same player, in seconds.</summary>
    private const int BETWEEN_ANSWERS = 60;

    /// <summary>How many seconds a villager's answer takes at least. Fewer than <see cref="THINKING"/> seconds are added to that.</summary>
    private const int READING = 4, THINKING = 9;

    /// <summary>Lines that are at least this many seconds old aren't answered any more.</summary>
    private const int LONGEST = 3 * SecondsIn.DAY;

    /// <summary>One in this many answers invites the player to the villager's table instead, if possible.</summary>
    private const int FOR_CALL = 4;

    /// <summary>Answers that don't refer to a hand of cards. The greeting is used only for a villager's first line.</summary>
    private static readonly string[] m_Answers = ["SAY_HELLO", "SAY_THANK_YOU", "SAY_GOOD_LUCK", "SAY_ONE_MORE_ROUND", "EMOTICON_WINK"];

    private static readonly TimeSpan m_Round = TimeSpan.FromSeconds(2);

    /// <summary>When each villager last answered each player, in server seconds, and how often they have answered.</summary>
    private readonly Dictionary<(int Villager, int Player), (long At, int Count)> m_Answered = [];

    public void Open() => GameLoop.Every(services.Clock, m_Round, () =>
    {
        foreach (var player in social.Line.Players.ToArray())
            foreach (var (friend, sentAt) in store.WaitingOf(player))
                if (Villager.Find(friend) is { } villager && IsDue(villager, player, sentAt)) services.Database.Atomically(() => Answer(villager, player, sentAt));
    });

    private bool IsDue(Villager villager, int player, long sentAt)
    {
        var (now, last) = (services.Clock.Seconds, m_Answered.GetValueOrDefault((villager.Id, player)).At);
        return now >= sentAt + READING + (sentAt + villager.Number) % THINKING && now < sentAt + LONGEST
            && services.Clock.Due(last, BETWEEN_ANSWERS) <= now && services.Rations.LastOf(player, CallOf(villager)) != sentAt
            && services.Floor.Village.IsHere(villager) && !mutes.HasMuted(player, villager.Id);
    }

    /// <summary>
    /// The name under which is stored when the player sent the last line that the villager answered by an invitation. Such a line remains
    /// the last one, so it would otherwise be answered again.
    /// </summary>
    private static string CallOf(Villager villager) => $"letter_call_{villager.Id}";

    private void Answer(Villager villager, int player, long sentAt)
    {
        var (now, count) = (services.Clock.Seconds, m_Answered.GetValueOrDefault((villager.Id, player)).Count + 1);
        m_Answered[(villager.Id, player)] = (now, count);
        if (count % FOR_CALL == 0 && social.Calls.TryCall(player, villager))
        {
            services.Rations.Record(player, CallOf(villager), sentAt);
            return;
        }
        var last = store.LinesOf(player, villager.Id).FindLast(line => line.Sender == villager.Id);
        if (rules.SmallTalk(Random.Shared, Fits) is not { } answer) return;
        (answer.Sender, answer.Timestamp) = (villager.Id, now);
        // The villager may have come just now, so the player's game first has to learn that the villager is online.
        social.Presence.Send([player], villager.Id);
        talk.Say(player, answer);

        bool Fits(ItemData item) => m_Answers.Contains(item.LanguageKeyName) && item.ItemId != last?.ItemId && (last is null || !item.HasTag(ItemTags.HELLO));
    }
}
