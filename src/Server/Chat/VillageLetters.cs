using Quillfern.Protocol.Items;
using Quillfern.Server.Core;
using Quillfern.Server.Social;
using Quillfern.Server.Villagers;

namespace Quillfern.Server.Chat;

/// <summary>
/// Villagers answer their friends' letters: who is here after some seconds, who is away when he comes. Whether a letter still waits follows
/// from what is stored, so that a restart loses none.
/// </summary>
internal sealed class VillageLetters(Services services, SocialFeature social, PrivateTalk talk, PrivateChatStore store, ChatRules rules, MuteStore mutes)
{
    /// <summary>Villagers are no great writers.</summary>
    private const int BETWEEN_ANSWERS = 60;

    /// <summary>Seconds to read a letter, and how much longer it may take.</summary>
    private const int READING = 4, THINKING = 9;

    /// <summary>What is older needs no answer any more.</summary>
    private const int LONGEST = 3 * SecondsIn.DAY;

    /// <summary>One of so many answers is a call to the villager's table.</summary>
    private const int FOR_CALL = 4;

    /// <summary>Answers that say nothing about a hand. A greeting only comes first.</summary>
    private static readonly string[] m_Answers = ["SAY_HELLO", "SAY_THANK_YOU", "SAY_GOOD_LUCK", "SAY_ONE_MORE_ROUND", "EMOTICON_WINK"];

    private static readonly TimeSpan m_Round = TimeSpan.FromSeconds(2);

    /// <summary>By villager and player, when he has answered last, and how often.</summary>
    private readonly Dictionary<(int Villager, int Player), (long At, int Count)> m_Answered = [];

    public void Open() => GameLoop.Every(services.Clock, m_Round, () =>
    {
        foreach (var player in social.Line.Players.ToArray())
            foreach (var (friend, sentAt) in store.WaitingOf(player))
                if (Villager.Find(friend) is { } villager && IsDue(villager, player, sentAt)) services.Database.Atomically(() => Answer(villager, player));
    });

    private bool IsDue(Villager villager, int player, long sentAt)
    {
        var (now, last) = (services.Clock.Seconds, m_Answered.GetValueOrDefault((villager.Id, player)).At);
        return now >= sentAt + READING + (sentAt + villager.Number) % THINKING && now < sentAt + LONGEST
            && last <= sentAt && services.Clock.Due(last, BETWEEN_ANSWERS) <= now
            && services.Floor.Village.IsHere(villager) && !mutes.HasMuted(player, villager.Id);
    }

    private void Answer(Villager villager, int player)
    {
        var (now, count) = (services.Clock.Seconds, m_Answered.GetValueOrDefault((villager.Id, player)).Count + 1);
        m_Answered[(villager.Id, player)] = (now, count);
        if (count % FOR_CALL == 0 && social.Calls.TryCall(player, villager)) return;
        var last = store.LinesOf(player, villager.Id).FindLast(line => line.Sender == villager.Id);
        if (rules.SmallTalk(Random.Shared, Fits) is not { } answer) return;
        (answer.Sender, answer.Timestamp) = (villager.Id, now);
        // He may have come just now.
        social.Presence.Send([player], villager.Id);
        talk.Say(player, answer);

        bool Fits(ItemData item) => m_Answers.Contains(item.LanguageKeyName) && item.ItemId != last?.ItemId && (last is null || !item.HasTag(ItemTags.HELLO));
    }
}
